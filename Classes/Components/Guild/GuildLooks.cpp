#include "Classes/Components/Guild/GuildLooks.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

Node* addBackground(Node* popup, std::string_view layout) {
    for (Node* content : popup->children()) content->setZOrder(1);
    RefPtr<Node> background = Layouts::load(layout);
    if (background) popup->addChild(background);
    return background;
}

void bindButton(Node* root, std::string_view name, Callback<void()> action) {
    auto* button = Layouts::part<Button>(root, name);
    button->setClickHandler({button, [action = std::move(action)] {
                                 CGlobalData::getInstance()->PlayEffect(Effect::Button);
                                 action();
                             }});
}

void setButtonActive(Widget* button, bool isActive) {
    button->setTouchable(isActive);
    button->setColor(isActive ? Color3{} : inactiveGrey);
}

void applySystemFont(TextWidget* text) {
    text->label()->clearEffects();
    text->setFont("");
}

void showPortrait(Sprite* icon, const FriendData& player) {
    icon->setFrame(
        GetPicture(formatted("ui_face_%02d_%02d.png", std::max(player.profileId, 1), getHeroSkin(player.cardLevel))));
    icon->setScale(0.75f);
}

void showAmount(TextWidget* text, int64_t amount) {
    text->setText("x" + Utility::CStringFormatter::getCommaString(amount));
    text->label()->setLetterSpacing(-3);
}

void placeBehind(Node* node, const Node* before, float gap) {
    node->setPosition(before->position().x + before->width() * before->scale().x + gap, node->position().y);
}

std::string rankText(int64_t first, int64_t last) {
    return first == last ? formatted(CLocalizable::localizable("CGuildMemberNode_000"), first)
                         : formatted(CLocalizable::localizable("CGuildWarRewardLayer_001"), first, last);
}

std::string creviceScoreTitle() { return StringReplace(CLocalizable::localizable("kelMorUILayer_003"), ": ", " |"); }

}  // namespace GuildLayer
