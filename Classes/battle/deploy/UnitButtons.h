#pragma once

#include "Classes/battle/BattlePart.h"

#include <array>

class CostGauge;
class MenuItemSprite;
class Node;
class Sprite;
struct _WAR_UNIT_INFO;

enum class CardFace { Plain, WithEffect };
/// A card as a battle shows it.
RefPtr<Node> getMakeUnitButton(const _WAR_UNIT_INFO& card, CardFace face);

/// The HUD's share of deploying: the cards on their two pages, the battle skills, the army bar, the cost gauge and the
/// population.
class UnitButtons : public BattlePart {
public:
    explicit UnitButtons(kelMorBattleScene* owner);
    ~UnitButtons() override;

    /// Draws all of it on `hudLayer`, the buttons still off the screen.
    void initUnitButtons();
    void slideIn();
    void slideOut();

    /// Brings every button and gauge to the state of the battle. Only what has changed is touched.
    void refresh();
    /// Until the next `refresh`.
    void disable();

    void unitSlotChange();
    bool isSecondPageInFront() const { return secondPage_; }
    /// Takes the arrows away that show a new player where to tap; they don't come again.
    void removeArmyGuideArrow();

private:
    struct Slot {
        WeakPtr<MenuItemSprite> button{};
        WeakPtr<Sprite> coolGauge{};
        WeakPtr<Sprite> coolBar{};
        WeakPtr<Node> autoMarker{};
        int deckIndex = 0;
        int coolPercent = -1;
    };

    void drawSlot(int index);
    void drawMercButton(int index);
    void setUnitButton(int index);
    void showCoolDown(Slot& slot, const _WAR_UNIT_INFO& card);
    void showAutoMarker(Slot& slot, bool shown);
    void drawArmyGuideArrow();
    void unitButtonCB(int index);

    std::array<Slot, 10> slots_;
    std::array<WeakPtr<MenuItemSprite>, 3> mercButtons_;
    WeakPtr<MenuItemSprite> pageButton_;
    WeakPtr<CostGauge> costGauge_;
    WeakPtr<Node> armyBar_;
    bool secondPage_ = false;
    bool guideArrowDone_ = false;
};
