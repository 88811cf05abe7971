#pragma once

#include "Classes/Components/Guild/store/Shelves.h"

namespace GuildLayer {

/// Sells skills that last for a while, for guild coins.
class CSkillStoreLayer : public StoreShelf {
public:
    static constexpr int mostRunning = 3;
    CSkillStoreLayer();

private:
    void didReceiveStoreSkillNodeEvent(const Value& skill);
};

std::string storeSkillIcon(int skillType);
/// In its largest unit.
std::string keepingTimeText(int64_t seconds);

}  // namespace GuildLayer
