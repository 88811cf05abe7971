#pragma once

#include <array>
#include <string_view>

class Button;
class Node;
class TextWidget;

namespace GuildLayer {

/// Gives a tab the look of the open one or of the others, with its middle at this height.
void showTab(Button* button, TextWidget* title, bool isOpen, float y);

/// The two halves of the mercenaries or of the store. Their layout has a "TipText", and for each half a "NAMEButton"
/// with a "NAMEText" on it.
struct TwinTab {
    std::string_view name;
    std::string_view tipKey;
};
using TwinTabs = std::array<TwinTab, 2>;
void showTwinTabs(Node* root, const TwinTabs& tabs, int open);

}  // namespace GuildLayer
