#pragma once

#include <array>
#include <string_view>

class Node;

namespace GuildLayer {

struct TwinTab {
    std::string_view button;
    /// The text on it.
    std::string_view title;
    /// It must last as long as the layout. Without a page the tab is hidden.
    Node* page;
    /// What the layout's "TipText" says while it is open, where there is one.
    std::string_view tipKey = {};
};
using TwinTabs = std::array<TwinTab, 2>;

/// Of a tab's middle. The open one is taller, and reaches down into its page.
struct TabHeights {
    float open = 523.1f;
    float closed = 530.5f;
};

/// Makes two buttons of a layout switch between their pages, and opens the first.
void bindTwinTabs(Node* root, const TwinTabs& tabs, TabHeights heights = {});

}  // namespace GuildLayer
