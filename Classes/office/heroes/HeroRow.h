#pragma once

#include "engine/ui/Menu.h"

class Label;
class Skeleton;

// Heroes side by side, for the player to pick one.

namespace Office {

/// A band of light, and two ornaments that slide in.
void drawHeroRowBackdrop(Node* parent);

/// Draws one hero of the row: at once his stand, tagged with his id, and his name and level; then what is asked for.
/// It lives only while he is drawn.
class HeroCard {
public:
    static constexpr int step = 345;
    static constexpr int figureTag = 156;
    static constexpr Color3 dark{64, 64, 64};
    static float xOf(int index) { return static_cast<float>(214 + step * index); }

    HeroCard(Node* row, int heroId, int index);
    /// To the hero table. Otherwise he has only his stand.
    bool isKnown() const { return name_; }
    Node* stand() const { return stand_; }
    Vec2 namePlace() const;

    /// None without its files.
    Skeleton* drawFigure();
    void drawInfoButton(MenuItem::Function function);
    void drawChooseButton(MenuItem::Function function);
    /// He rejoices, and a picture pulses at this height of his stand.
    void markAsCurrent(std::string_view pulsingPicture, float y);
    void shade(Color3 stand, Color3 figure);

private:
    int heroId_;
    RefPtr<Node> stand_;
    WeakPtr<Label> name_, level_;
};

}  // namespace Office
