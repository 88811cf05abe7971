#pragma once

#include "Classes/office/detail/ArmyFactsLayer.h"

namespace DetailLayer {

/// All about an army card that the player has drawn or is promised.
class CGachaArmyInfoLayer : public ArmyFactsLayer {
public:
    static RefPtr<CGachaArmyInfoLayer> create();
    CGachaArmyInfoLayer();

private:
    void updateOwnState(const CArmyData& army) override;
    std::string numberText(int number) const override;
    std::string descriptionOf(const CArmyData& army) const override;
};

}  // namespace DetailLayer
