#pragma once

#include "Classes/Components/Popup/host/VillagePopup.h"

#include <array>

class CBattleLogData;
class CRevengeRequestData;
class MenuItem;
class MenuItemSprite;
class SnappingList;

/// Who has attacked the village, and which friends call for help. Both lead to a revenge.
class BattleLogPopup : public VillagePopup {
public:
    BattleLogPopup();
    ~BattleLogPopup() override;

    /// The rows of the open tab, as the game state has them.
    void drawBattleBook();

private:
    enum Tab { Defences, Calls };
    class HelpPopup;

    void build() override;
    void drawWallButton(Node* panel);
    void BattleBookCB(Node* tab);
    void setBattleBookButton();

    void add_Battlelog_defence(Node* row, CBattleLogData* log);
    void drawAnswers(Node* box, CBattleLogData* log);
    void drawReward(Node* box, CBattleLogData* log);
    void add_Battlelog_call(Node* row, CRevengeRequestData* request);

    void get_Battlelog_Reward(MenuItem* button, CBattleLogData* log);
    void leaveForRevenge();
    void drawBattleHelpMe(CBattleLogData* log);

    Tab tab_ = Defences;
    std::array<RefPtr<MenuItemSprite>, 2> tabButtons_;
    RefPtr<SnappingList> list_;
    std::array<RefPtr<Node>, 2> emptyNotes_;
};
