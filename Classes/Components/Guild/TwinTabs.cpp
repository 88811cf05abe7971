#include "Classes/Components/Guild/TwinTabs.h"

#include "Classes/common/texts/CLocalizable.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

void showTab(Button* button, TextWidget* title, bool isOpen, float y) {
    std::string picture = formatted("Images/GuildLayer/GuildMercLayer/list_top_btn%s.png", isOpen ? "_over" : "");
    button->setPictures(picture, picture, picture);
    button->setPosition(button->position().x, y);

    title->setPosition(button->width() / 2, isOpen ? 35.8f : 24);
    Label* label = title->label();
    label->setFontSize(isOpen ? 30 : 26);
    label->setTextColor(isOpen ? Color4{255, 248, 233} : Color4{51, 39, 23});
    label->setLetterSpacing(-1);
    isOpen ? label->setOutline({255, 255, 255, 32}, 1) : label->clearEffects();
}

void showTwinTabs(Node* root, const TwinTabs& tabs, int open) {
    Layouts::part<TextWidget>(root, "TipText")->setText(CLocalizable::localizable(tabs[open].tipKey));
    for (int i : {0, 1}) {
        auto* button = Layouts::part<Button>(root, formatted("%sButton", tabs[i].name));
        showTab(button, Layouts::part<TextWidget>(button, formatted("%sText", tabs[i].name)), i == open,
                i == open ? 523.1f : 530.5f);
    }
}

}  // namespace GuildLayer
