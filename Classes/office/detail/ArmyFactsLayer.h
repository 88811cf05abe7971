#pragma once

#include "Classes/office/detail/LayoutLayer.h"

class CArmyData;
struct _AMRY_DATA_INFO;
struct ArmyStrength;

namespace DetailLayer {

/// What an army card is and how strong: all that the info tab and the card info panel have in common.
class ArmyFactsLayer : public LayoutLayer {
public:
    void resetState(CArmyData* army);

protected:
    using LayoutLayer::LayoutLayer;

    /// After the common parts: level, bonuses and whatever else is its own.
    virtual void updateOwnState(const CArmyData& army) = 0;
    virtual std::string numberText(int number) const = 0;
    virtual std::string descriptionOf(const CArmyData& army) const;

    /// Beside attack, defence and health; those below `least` are hidden.
    void showBonuses(const ArmyStrength& bonus, int least) const;
    static bool hasTranscended(const CArmyData& army);

private:
    void updateTextState(const CArmyData& army, const _AMRY_DATA_INFO& stats);
    void updateSpriteState(const CArmyData& army, const _AMRY_DATA_INFO& stats);
    void updateDescriptions(const CArmyData& army, const _AMRY_DATA_INFO& stats);
    TextWidget* setBeside(std::string_view value, std::string_view name, std::string_view text) const;

    WeakPtr<Node> effectLine_;
};

}  // namespace DetailLayer
