#pragma once

#include "Classes/common/popups/AlertPopupLayer.h"

class CRewardIconNode;
class LordQuestChapterTableView;
class LordQuestInfoNode;
class LordQuestRewardExplainNode;
class LordQuestTableView;

/// The book of the lord's quests, chapter by chapter. Without a quest to show it is an empty frame.
class LordQuestPopupLayer : public AlertPopupLayer {
public:
    static RefPtr<LordQuestPopupLayer> create();
    LordQuestPopupLayer();
    ~LordQuestPopupLayer() override;

    /// Where the goal of a quest is reached, as the table numbers it.
    enum class ShortcutType : int {
        ArmyManager = 0,
        HeroManager = 1,
        CrestProduction = 2,
        ArmyReturn = 3,
        WeaponMaking = 4,
        ItemDisassembly = 5,
        CastleGate = 6,
        CrestComposition = 7,
        Stage = 8,
        GuildWar = 9,
        Village = 10,
        Hunting = 11,
        Plunder = 12,
        Mysteries = 13,
        Decorations = 14,
        Draws = 15,
        CashShop = 16,
        GoldStorage = 17,
        GoldProduction = 18,
        Temple = 19,
        BattleBook = 20,
        ArmyOffice = 21,
        HeroOffice = 22,
        TimeCrevice = 23,
    };
    /// Closes the book and opens that screen. It stays open when it has to say that a building isn't open yet.
    /// (LordQuestPopupLayer.Shortcuts.cpp)
    void shortcut(ShortcutType type, int chapter = -1, int stage = -1);

private:
    bool init() override;
    void drawCard();
    void drawLists(Node* frame);
    void drawChapterReward(Node* frame);
    void setLayout();

    int questId() const;
    void setChapter(int chapter);
    void followShortcut();
    void claim();
    void didClaim(bool lastOfChapter);
    void beginNextChapter();
    void closing() override;

    // The quest on the card. Both count from 1.
    int chapter_ = 0;
    int questIndex_ = 0;

    RefPtr<LordQuestInfoNode> card_;
    RefPtr<LordQuestTableView> grid_;
    RefPtr<LordQuestChapterTableView> chapters_;
    RefPtr<CRewardIconNode> rewardIcon_;
    RefPtr<Label> rewardCount_;
    RefPtr<LordQuestRewardExplainNode> rewardExplain_;
};
