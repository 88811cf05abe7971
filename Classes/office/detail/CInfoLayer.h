#pragma once

#include "Classes/office/detail/ArmyFactsLayer.h"

namespace DetailLayer {

/// The first tab of the army detail. Its bonuses count the card's title and equipment.
class CInfoLayer : public ArmyFactsLayer {
public:
    CInfoLayer();

private:
    void updateOwnState(const CArmyData& army) override;
    std::string numberText(int number) const override;
};

}  // namespace DetailLayer
