#include "Classes/Components/Guild/founding/CGuildSetupAlertLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

static Label* showPrice(Button* button, int price) {
    auto* text = Layouts::part<TextWidget>(button, "PriceText");
    text->setText(Utility::CStringFormatter::getCommaString(price));
    text->label()->setLetterSpacing(-3);
    return text->label();
}

CGuildSetupAlertLayer* CGuildSetupAlertLayer::show(EViewState viewState, std::string_view title,
                                                   std::string_view message) {
    auto alert = makeWith<CGuildSetupAlertLayer>(&CGuildSetupAlertLayer::initWithViewState, viewState);
    Layouts::part<TextWidget>(alert, "TitleText")->setText(title);
    Layouts::part<TextWidget>(alert, "MessageText")->setText(message);
    office().addChild(alert, OfficeZ::Alert, "GuildSetupAlertLayer");
    backKey().pushPopup(alert, BackCode::GuildPopup);
    return alert;
}

RefPtr<Node> CGuildSetupAlertLayer::createRootNode() const { return Layouts::load("GuildSetupAlertLayer"); }

bool CGuildSetupAlertLayer::initWithViewState(EViewState viewState) {
    if (!init()) return false;
    Node* background = addBackground(this, "SkillBuyAlertBackgroundLayer");
    Layouts::part<Button>(background, "CloseButton")
        ->setClickHandler({this, &CGuildSetupAlertLayer::didTouchCancelButton});

    auto offer = [&](std::string_view name, EViewState shownIn, const Callback<void()>& callback) {
        auto* button = Layouts::part<Button>(getRootNode(), name);
        button->setVisible(viewState == shownIn);
        button->setClickHandler({this, [this, &callback] { answer(callback, Effect::Button); }});
    };
    offer("OKButton", EViewState::Notice, okCallback);
    offer("CashButton", EViewState::Payment, cashCallback);
    offer("GoldButton", EViewState::Payment, goldCallback);
    showPrices();
    return true;
}

/// The cash button works without enough cash: the founding screen then offers more.
void CGuildSetupAlertLayer::showPrices() {
    auto price = CGuildDataManager::getInstance()->getGuildMakeNeedPrice();
    Label* cash = showPrice(Layouts::part<Button>(getRootNode(), "CashButton"), price.cash);
    if (game().GetCash() < price.cash) cash->setTextColor({255, 0, 0});

    auto* goldButton = Layouts::part<Button>(getRootNode(), "GoldButton");
    showPrice(goldButton, price.gold);
    if (game().GetGold() >= price.gold) return;
    goldButton->setTouchable(false);
    goldButton->setColor({150, 150, 150});
}

void CGuildSetupAlertLayer::didTouchCancelButton() { answer(closeCallback, Effect::Close); }

void CGuildSetupAlertLayer::answer(const Callback<void()>& callback, int sound) {
    game().PlayEffect(sound);
    close();
    callback();
}

}  // namespace GuildLayer
