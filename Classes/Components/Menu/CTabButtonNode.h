#pragma once

#include "engine/ui/Menu.h"

/// A bar of tabs, of which one is open. Add toggles of two items, the open look first; each gets its position in the
/// bar as its tag, and the first is open.
class CTabButtonNode : public Menu {
public:
    static RefPtr<CTabButtonNode> create();

    /// The player has opened another tab. Without it, the tabs are plain toggles.
    Callback<void(int tag)> tabChangeCallback;

    /// Opens a tab without the callback, also from inside it.
    void setActivateButton(MenuItem* tab);

    using Menu::addChild;
    void addChild(Node* child, int z, int tag) override;
    void addChild(Node* child, int z, const std::string& name) override;
    void onTouchEnded(Touch& touch) override;

private:
    void pushBackButton(Node* node);

    std::vector<RefPtr<MenuItemToggle>> tabs_;
    WeakPtr<MenuItemToggle> activeTab_;
};
