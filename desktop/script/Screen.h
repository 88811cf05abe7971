#pragma once

#include "engine/base/Geometry.h"

#include <string>
#include <string_view>
#include <vector>

class Node;

/// What is on the screen, as a script looks for it. The nodes are good until the next frame.
namespace Screen {

struct Item {
    Node* node;
    int depth;  // in the tree
    Rect box;   // what of it is in sight, on the screen
};

enum class Look {
    Seen,       // neither fully transparent nor below the frame of a pop-up
    Shown,      // not fully transparent
    Touchable,  // even then
};

/// Puts the picture together without drawing it. Widgets and texts set themselves then.
void arrange();

/// Everything that isn't hidden, in drawing order: parents before what lies in them.
std::vector<Item> items(Look look = Look::Seen);

/// What matches, the topmost first: a node's name, its text, its picture's file name, or "#12" for its tag. "[2]" at
/// the end leaves only the second match. A star stands for any text, and white space doesn't count. Of nodes that lie
/// in each other, the innermost counts.
std::vector<Item> find(std::string_view what, Look look = Look::Seen);

/// Whether a node is the other one or a part of it.
bool liesIn(const Node* node, const Node* around);

/// A node's own text and picture; "" when it has none.
std::string textOf(const Node& node);
std::string pictureOf(const Node& node);

/// Whether a text fits a pattern in which a star stands for anything. White space doesn't count.
bool fits(std::string_view text, std::string_view pattern);

/// A line for each text that leaves the screen, and for each two that cover each other.
std::vector<std::string> misplacedTexts();
/// A line for each item: its name, tag, middle, size, text and picture.
std::string tree();
/// The names, texts and pictures of the topmost items, for a message.
std::string summary();

}  // namespace Screen
