#pragma once

#include "engine/ui/Menu.h"

class TimedAction;

/// The right half of the plunder: the game state's opponent, the board of what is at stake, and the view's buttons.
class OpponentPanel : public Node {
public:
    /// In place of all that is on the office's list layer, before a new background. Its buttons rest until the board
    /// is drawn. While matching is locked it shows nobody.
    static OpponentPanel* open(bool matchLocked, MenuItem::Function findAnother);

    /// The board, at once.
    void drawEnemyInfo();
    /// The board in a moment, and with it the "VS".
    void revealSoon();

private:
    bool hasOpponent() const;
    void drawOpponent();
    void drawButtons(MenuItem::Function findAnother);
    void drawBoard();

    bool matchLocked_ = false;
    std::vector<RefPtr<MenuItem>> restingButtons_;
};

// What both halves have.
namespace Office {

enum class Side { Player, Opponent };
/// The wall at its edge of the screen, with its lord's name and civilisation above it.
void drawCastle(Node* parent, Side side, std::string_view name, int civil, int wallLevel);

inline constexpr float slideSeconds = 0.5f;
RefPtr<TimedAction> slideTo(float x);
/// Into its place.
void slideFrom(Node* layer, float x);

/// Until another search is free; 0 or less when it is.
int secondsToNextSearch();

}  // namespace Office
