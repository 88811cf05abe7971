/*
 * Makes two buttons act as tabs. A press runs through both tabs and sets page, picture, height and
 * title for each, so the looks never depend on which tab was open before.
 */
#include "Classes/Components/Guild/TwinTabs.h"

#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

static void showTab(Node* root, const TwinTab& tab, bool isOpen, TabHeights heights) {
    auto* button = Layouts::part<Button>(root, tab.button);
    button->setVisible(tab.page);
    // A tab without a page is just hidden, and nothing below may touch the page.
    if (!tab.page) return;
    tab.page->setVisible(isOpen);
    // A tab without a tip leaves the text as it is.
    if (isOpen && !tab.tipKey.empty()) showText(root, "TipText", localizable(tab.tipKey));

    // The same picture serves all three states, so a press doesn't change the button's look.
    std::string picture = formatted("Images/GuildLayer/GuildMercLayer/list_top_btn%s.png", isOpen ? "_over" : "");
    button->setPictures(picture, picture, picture);
    button->setPosition(button->position().x, isOpen ? heights.open : heights.closed);

    auto* title = Layouts::part<TextWidget>(button, tab.title);
    title->setPosition(button->width() / 2, isOpen ? 35.8f : 24);
    Label* label = title->label();
    label->setFontSize(isOpen ? 30 : 26);
    label->setTextColor(isOpen ? Color4{255, 248, 233} : Color4{51, 39, 23});
    label->setLetterSpacing(-1);
    isOpen ? label->setOutline({255, 255, 255, 32}, 1) : label->clearEffects();
}

void bindTwinTabs(Node* root, const TwinTabs& tabs, TabHeights heights) {
    // Copies the tabs, as the buttons use them long after this function has returned. The names in
    // them are only views, so their text must last as well.
    auto open = [=](size_t opened) {
        for (size_t i = 0; i < tabs.size(); ++i) showTab(root, tabs[i], i == opened, heights);
    };
    for (size_t i = 0; i < tabs.size(); ++i) bindButton(root, tabs[i].button, {root, [=] { open(i); }});
    open(0);
}

}  // namespace GuildLayer
