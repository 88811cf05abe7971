#include "Classes/Components/Guild/joining/CGuildJoinAlertLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/home/GuildAlerts.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

CGuildJoinAlertLayer* CGuildJoinAlertLayer::show(EViewState viewState, Callback<void()> onOK) {
    auto alert = makeWith<CGuildJoinAlertLayer>(&CGuildJoinAlertLayer::initWithViewState, viewState);
    alert->okCallback_ = std::move(onOK);
    office().addChild(alert, OfficeZ::Alert, "GuildJoinAlertLayer");
    backKey().pushPopup(alert, BackCode::GuildPopup);
    return alert;
}

RefPtr<Node> CGuildJoinAlertLayer::createRootNode() const { return Layouts::load("GuildJoinAlertLayer"); }

bool CGuildJoinAlertLayer::initWithViewState(EViewState viewState) {
    if (!init()) return false;
    viewState_ = viewState;
    Layouts::part<TextWidget>(addBackground(this, "GuildJoinAlertBackgroundLayer"), "TitleText")
        ->setText(CLocalizable::localizable("GuildEntry_001"));
    auto* ok = Layouts::part<Button>(getRootNode(), "OKButton");
    auto* cancel = Layouts::part<Button>(getRootNode(), "CancelButton");
    ok->setClickHandler({this, &CGuildJoinAlertLayer::didTouchOKButton});
    cancel->setClickHandler({this, &CGuildJoinAlertLayer::didTouchCancelButton});
    if (viewState == EViewState::Notice) {
        cancel->setVisible(false);
        ok->setPosition(getMessageText()->position().x, ok->position().y);
    }
    return true;
}

TextWidget* CGuildJoinAlertLayer::getMessageText() const {
    return Layouts::part<TextWidget>(getRootNode(), "MessageText");
}

void CGuildJoinAlertLayer::setRichMessage(std::string_view text, Size area, int shrink) {
    TextWidget* plain = getMessageText();
    TextStyle style{.size = whole(plain->label()->fontSize()) - shrink, .color = messageColor};
    _putStrRich(this, plain->position().x, plain->position().y, text, style, {area.width, area.height}, 1000)
        ->setAlign(Align::Center, AlignV::Center);
}

void CGuildJoinAlertLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    close();
    okCallback_();
}

void CGuildJoinAlertLayer::didTouchCancelButton() {
    if (viewState_ == EViewState::Notice) return didTouchOKButton();
    game().PlayEffect(Effect::Close);
    close();
}

}  // namespace GuildLayer
