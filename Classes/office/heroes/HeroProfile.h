#pragma once

#include <string_view>

class Node;
struct _CARD_DATA_INFO;

// The page about a hero, in the war office and at the choice of the first one. None of this needs an open office.

namespace Office {

/// His figure, story and skills; he says a word.
void drawHeroProfile(Node* frame, int heroId, const _CARD_DATA_INFO& hero);
/// One of `heroStats` with its name. Answers the gauge, which has no number yet.
Node* drawStatGauge(Node* frame, int row, int value);
/// In the right half, with a title on its upper edge.
Node* drawProfileBox(Node* frame, std::string_view title, float height, float y);

}  // namespace Office
