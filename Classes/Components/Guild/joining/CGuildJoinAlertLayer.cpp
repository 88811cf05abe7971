/*
 * Shows one alert in two forms, a question with OK and Cancel or a notice with OK alone, and runs
 * a callback once OK is pressed. The view state is fixed at creation and decides both the buttons
 * and what cancelling means.
 */
#include "Classes/Components/Guild/joining/CGuildJoinAlertLayer.h"

#include "Classes/Components/Guild/home/GuildAlerts.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

CGuildJoinAlertLayer* CGuildJoinAlertLayer::show(EViewState viewState, Callback<void()> onOK) {
    auto alert = makeWith<CGuildJoinAlertLayer>(&CGuildJoinAlertLayer::initWithViewState, viewState);
    alert->okCallback_ = std::move(onOK);
    alert->showOnOffice();
    return alert;
}

bool CGuildJoinAlertLayer::initWithViewState(EViewState viewState) {
    if (!initWithLayout("GuildJoinAlertLayer")) return false;
    viewState_ = viewState;
    addFrame("GuildJoinAlertBackgroundLayer", localizable("GuildEntry_001"));
    auto* ok = part<Button>("OKButton");
    ok->setClickHandler({this, &CGuildJoinAlertLayer::didTouchOKButton});
    // With Cancel hidden, OK moves to the message's x and keeps its own height.
    if (viewState == EViewState::Notice) {
        part<Button>("CancelButton")->setVisible(false);
        ok->setPosition(getMessageText()->position().x, ok->position().y);
    }
    return true;
}

TextWidget* CGuildJoinAlertLayer::getMessageText() const { return part<TextWidget>("MessageText"); }

void CGuildJoinAlertLayer::setRichMessage(std::string_view text, Size area, int shrink) {
    TextWidget* plain = getMessageText();
    // A plain size of 40 with a shrink of 5 gives 35 points.
    putMessage(this, plain->position(), text, whole(plain->label()->fontSize()) - shrink, area);
}

void CGuildJoinAlertLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    // Closed before the callback, which may well open the next alert.
    close();
    okCallback_();
}

void CGuildJoinAlertLayer::didTouchCancelButton() {
    // Cancelling a notice must still run the callback, since a further step can hang on it, such
    // as entering the guild just joined.
    viewState_ == EViewState::Notice ? didTouchOKButton() : GuildPopup::didTouchCancelButton();
}

}  // namespace GuildLayer
