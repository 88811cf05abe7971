#pragma once

#include "Classes/office/OfficeScreen.h"
#include "Classes/office/stages/hunting/HuntInfoNode.h"

#include <optional>

class CMyTableView;
class MenuItemSprite;

/// The hunts, or the guild's raids: their list on the right, and the chosen one on the left.
class HuntingView : public OfficeScreen {
public:
    using Type = HuntInfoNode::Type;
    explicit HuntingView(Type type) : type_(type) {}

    void drawView() override;
    /// Fights the hunt. For a raid it leads to the guild, calls the boss, or goes on to him.
    void didTouchBattleButton();

protected:
    /// Anew, with the list at its first row or where it stood.
    void drawHunting(std::optional<Vec2> offset = {});

private:
    void redrawHunting(Vec2 offset);
    const Value& chooseStage() const;
    void drawContainer();
    void drawList(Node* frame, std::optional<Vec2> offset);
    RefPtr<CMyTableView> makeList();
    void drawButtons();
    void didTouchArmyManagerButton(Node* button);

    // HuntingView.Raids.cpp
    static std::string_view raidButtonPicture();
    void didTouchRaidButton();
    void offerGuild();
    void goToRaid();
    void askToOpenRaid();
    void openRaid();

    Type type_;
    WeakPtr<Node> container_;
    WeakPtr<CMyTableView> list_;
};
