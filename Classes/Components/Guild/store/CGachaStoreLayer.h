#pragma once

#include "Classes/Components/Guild/store/Shelves.h"

namespace GuildLayer {

/// Sells draws for guild coins: an army card, a piece of equipment, and crests of three sizes.
class CGachaStoreLayer : public StoreShelf {
public:
    CGachaStoreLayer();

private:
    void didReceiveGachaItemNodeEvent(const Value& draw);
};

}  // namespace GuildLayer
