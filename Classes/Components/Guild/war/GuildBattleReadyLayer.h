#pragma once

#include "engine/scene/Layer.h"

#include <array>

enum class BattleMode : int;

namespace GuildLayer {

class RankingTable;

/// What the screens before the guild's war and its raids share: two tabs on the left, a panel on the right, the way to
/// the team, and the start.
class GuildBattleReadyLayer : public Layer {
public:
    void onEnter() override;

protected:
    struct Content {
        std::string_view layout;
        Node* panel;
        std::array<Node*, 2> tabs;
        /// Those that its two buttons scroll.
        std::vector<RankingTable*> rankings;
    };
    bool initWithContent(const Content& content);
    Node* root() const { return root_; }
    void showStartsLeft(int left, int most);

    /// Reports the team's mercenary, and goes on to `requestStart` unless he is refused.
    void startWithMercenary();
    void enterBattle(BattleMode mode);

private:
    /// All that follows from the game's state.
    virtual void updateState() = 0;
    virtual void didTouchWarButton() = 0;
    virtual void requestStart() = 0;

    void bindScrollButtons(const std::vector<RankingTable*>& rankings);
    void didTouchMercManagerButton();
    void removeArmyEditView();

    RefPtr<Node> root_;
};

}  // namespace GuildLayer
