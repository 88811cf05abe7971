/*
 * Puts a layout on a screen and works on its parts. The root from addLayout is where the show
 * functions and bindButton look up a part by name, while setButtonActive takes the widget itself.
 */
#include "Classes/common/drawing/LayoutParts.h"

#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

Node* addLayout(Node* screen, std::string_view layout) {
    RefPtr<Node> root = Layouts::load(layout);
    if (!root) root = Node::create();
    screen->addChild(root);
    return root;
}

TextWidget* showText(Node* root, std::string_view name, std::string_view text) {
    auto* part = Layouts::part<TextWidget>(root, name);
    part->setText(text);
    return part;
}

TextWidget* showNumber(Node* root, std::string_view name, int64_t number) {
    return showText(root, name, Utility::CStringFormatter::getCommaString(number));
}

void bindButton(Node* root, std::string_view name, Callback<void()> action) {
    auto* button = Layouts::part<Button>(root, name);
    // The action moves into the handler, which keeps it for later clicks. The sound is started
    // before the action runs.
    button->setClickHandler({button, [action = std::move(action)] {
                                 game().PlayEffect(Effect::Button);
                                 action();
                             }});
}

void setButtonActive(Widget* button, bool isActive) {
    button->setTouchable(isActive);
    // The empty colour takes the grey tint off again.
    button->setColor(isActive ? Color3{} : inactiveGrey);
}
