/*
 * Children that are toggles become tabs as they are added, and one of them shows its open look. A
 * finger lifted from a tab first lets the menu do its own work; then the looks are set anew, and
 * the tag is reported if the tab wasn't the open one.
 */
#include "Classes/Components/Menu/CTabButtonNode.h"

constexpr int openLook = 0;
constexpr int closedLook = 1;

RefPtr<CTabButtonNode> CTabButtonNode::create() { return makeWith<CTabButtonNode>(&CTabButtonNode::init); }

void CTabButtonNode::addChild(Node* child, int z, int tag) {
    Menu::addChild(child, z, tag);
    pushBackButton(child);
}

void CTabButtonNode::addChild(Node* child, int z, const std::string& name) {
    Menu::addChild(child, z, name);
    pushBackButton(child);
}

// Children that aren't toggles are merely added. A tag given by the caller is overwritten: the
// third tab gets 2.
void CTabButtonNode::pushBackButton(Node* node) {
    auto* tab = dynamic_cast<MenuItemToggle*>(node);
    if (!tab) return;
    if (tabs_.empty()) activeTab_ = tab;
    tab->setIndex(tabs_.empty() ? openLook : closedLook);
    tab->setTag(static_cast<int>(tabs_.size()));
    tabs_.push_back(tab);
}

void CTabButtonNode::setActivateButton(MenuItem* tab) {
    if (!tab) return;
    setSelectedItem(tab);
    activeTab_ = dynamic_cast<MenuItemToggle*>(tab);
    for (MenuItemToggle* each : tabs_) each->setIndex(each == tab ? openLook : closedLook);
}

void CTabButtonNode::onTouchEnded(Touch& touch) {
    auto* tab = dynamic_cast<MenuItemToggle*>(selectedItem());
    // The screen may have locked its buttons while the finger was down.
    bool counts = tab && tab->isEnabled() && isEnabled();
    Menu::onTouchEnded(touch);
    if (!counts || !tabChangeCallback) return;
    // Compared before setActivateButton, which makes this tab the active one.
    bool changes = tab != activeTab_;
    setActivateButton(tab);
    if (changes) tabChangeCallback(tab->tag());
}
