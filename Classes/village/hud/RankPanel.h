#pragma once

#include "engine/scene/Node.h"

class CGlobalData;
class Label;

/// The player's trophy, his battles of this week and the time that is left of it.
class RankPanel : public Node {
public:
    /// `touched` is called for a press anywhere on it.
    static RefPtr<RankPanel> create(CGlobalData* game, Callback<void(Node*)> touched);

private:
    bool initWithGame(CGlobalData* game, Callback<void(Node*)> touched);
    void drawRow(int y, std::string_view key, std::string_view value);
    void drawLine(int y);
    void drawAttackScore(int y);
    void updateBattleInfoClearTime();

    WeakPtr<CGlobalData> game_;
    WeakPtr<Label> clearTime_;
};
