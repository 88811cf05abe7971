/*
 * Decides what a press on the overlay does. ButtonCB drops presses that come at the wrong time,
 * finds the sender's Element and hands it to press, which either pushes the village status of a
 * screen or calls the method for that button. The buttons of the army frame are not filed as
 * elements and are told apart by their tags. The buttons for the lord's quests and the burning
 * time come in through callbacks of their own and play their sound themselves.
 */
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/Components/Popup/attendance/CAttendanceRewardPopupLayer.h"
#include "Classes/Components/Popup/lord/LordQuestPopupLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/purchases/PurchaseRecovery.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/shop/merchant/CSecretShopLayer.h"
#include "Classes/social/chat/ChattingLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/ArmyFrame.h"
#include "Classes/village/hud/HudRules.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "device/ActivityCalls.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/services/Http.h"
#include "engine/services/Settings.h"

#include <algorithm>

namespace {

using Calendar = RewardLayer::CAttendanceRewardPopupLayer;

constexpr TextStyle tipStyle{.size = 23, .color = {255, 255, 0}, .outline = black, .kerning = 3};

void goToWar(CGlobalData& game, VillageStatus view) {
    constexpr int fanfare = 12;
    CPlatform::getInstance()->viewIndicate();
    CPlatform::getInstance()->hideIndicate();
    game.PlayEffect(fanfare);
    game.PushStatus(view);
}

void openVillagerHouse(CGlobalData& game) {
    // The house is selected before the status is pushed, so that whatever starts with the status
    // already finds it chosen.
    game.selectedObject = game.buildings.positionOf(game.workerHouse);
    game.PushStatus(VillageStatus::BuildingUpgrade);
}

void openAttendance(Calendar::ViewState view) {
    RefPtr<Calendar> calendar = Calendar::create(Calendar::AcceptToday::No, view);
    calendar->setForceClose(true);
    calendar->show(Director::runningScene());
}

void openGameCentre() {
    openOutside(formatted("%s/ac/qdrv/index.html?passport=%s&serverCode=%s&roleid=%llu",
                          Deployment::text("gameCentreHost"), percentEncoded(dasquin_GetPassport()),
                          percentEncoded(SnsLoginLayer::getServerCode()), CWebClient::getInstance()->accountId));
}

}  // namespace

void kelMorUILayer::ButtonCB(Node* sender) {
    // Nothing happens, not even a sound, during the tutorial, on a visit or outside the village
    // status.
    if (game_->tutorialInfo->isRunning || game_->isVisiting || GameStatus != G_STATUS_VILLAGE) return;
    // A button's position in elements_ is the value of its Element, so the distance from the start
    // can be cast back.
    auto found = std::ranges::find(elements_, sender, &WeakPtr<Node>::get);
    if (found != elements_.end()) return press(static_cast<Element>(found - elements_.begin()));

    game_->PlayEffect(Effect::Button);
    if (sender->tag() == ArmyFrame::slotTag) game_->PushStatus(VillageStatus::ArmyManager);
    if (sender->tag() == ArmyFrame::arrowTag) armyFrame_->doActFrame();
    if (sender->tag() == ArmyFrame::switchTag) armyFrame_->turnPage();
}

void kelMorUILayer::press(Element pressed) {
    using enum Element;
    CGlobalData& game = *game_.get();
    // Four buttons make no click. Battle and Stage have the fanfare of goToWar instead.
    bool clicks = pressed != Battle && pressed != Stage && pressed != PendingPurchase && pressed != EventPage;
    if (clicks) game.PlayEffect(Effect::Button);

    // Buttons that do no more than open a screen belong in this table; those with a condition or a
    // further step are handled in the switch below it.
    static constexpr std::pair<Element, VillageStatus> screens[] = {
        {ActionPoints, VillageStatus::ShopActionPoints},
        {Gold, VillageStatus::ShopGold},
        {Cash, VillageStatus::ShopCash},
        {Shop, VillageStatus::Shop},
        {MedalShop, VillageStatus::MedalShop},
        {Settings, VillageStatus::Settings},
        {Mail, VillageStatus::Mail},
        {Quests, VillageStatus::Quests},
        {Packages, VillageStatus::Packages},
        {Roulette, VillageStatus::Roulette},
        {DevelopmentQuests, VillageStatus::DevelopmentQuests},
        {LevelUpRewards, VillageStatus::LevelUpRewards},
        {WarBook, VillageStatus::BattleBook},
    };
    for (auto [button, status] : screens)
        if (button == pressed) return game.PushStatus(status);

    switch (pressed) {
        case RankBox:
            return doActViewRank();
        case Villagers:
            return openVillagerHouse(game);
        case Medals:
            return doActMedalView();
        case Hero:
            // Takes two presses when the army frame is closed: the first one goes to the frame,
            // and the hero's screen opens once the frame is open.
            return armyFrame_->isOpen() ? game.PushStatus(VillageStatus::HeroManager) : armyFrame_->doActFrame();
        case Battle:
            // Asks for the level again, apart from the lock on the button. Below it the press has
            // no effect.
            if (game.GetLevel() >= CGlobalData::firstBattleLevel) goToWar(game, VillageStatus::BattleModeChoice);
            return;
        case Stage:
            return goToWar(game, VillageStatus::StageMap);
        case PendingPurchase:
            return tryHandleIncompletedPurchase();
        case TreasureStore:
            return openTreasureStore();
        case EventPage:
            return openGameCentre();
        case Chat:
            return openChat();
        case Friends:
            return openFriends();
        case Attendance:
            return openAttendance(Calendar::ViewState::Normal);
        case NewUserAttendance:
            // Type 0 stands for no calendar; any other value is used directly as the calendar's
            // view.
            if (int type = CWebClient::getInstance()->getAttendanceType())
                openAttendance(static_cast<Calendar::ViewState>(type));
            return;
        case PlatformLogin:
            if (!SnsLoginLayer::getLoginState()) SnsLoginLayer::create()->checkLogin();
            return;
        case Platform:
            return drawAchievementsBtn(element(Platform)->parent()->position() - Vec2{65, 0});
        case Achievements:
            return GP_showAchievements();
        default:
            return;
    }
}

void kelMorUILayer::openFriends() {
    constexpr int freshSeconds = 180;
    auto open = [this] { game_->PushStatus(VillageStatus::Friends); };
    // A list fetched up to 180 seconds ago is used again: at 180 the screen opens at once, at 181
    // the list is asked for first. The absolute value is needed because the two times may lie
    // either way round.
    if (std::abs(epochSeconds(game_->GetGameTime()) - CWebClient::getInstance()->friendListTime) <= freshSeconds)
        return open();
    // The same step is handed over with the request, so that both ways lead to the same screen.
    CWebClient::ask(this, open)->GetFriendList();
}

void kelMorUILayer::openChat() {
    ChattingLayer::open();
    // Opening the chat counts as having read it; the chat badge goes by this flag.
    game_->setNewChat(false);
}

void kelMorUILayer::openTreasureStore() {
    // create may give nothing, and then no store is added.
    if (auto store = CSecretShopLayer::create()) game_->gameScene->addChild(store, frontZ, "TreasureShop");
}

void kelMorUILayer::didTouchLordQuestButton() {
    LordQuestPopupLayer::create()->show(game_->gameScene, popupZ, BackCode::Info);
    game_->PlayEffect(Effect::Button);
}

void kelMorUILayer::didTouchBurningTimeButton() {
    game_->PlayEffect(Effect::Button);
    addPlistCache("UI_Hunt_Common.plist");
    Node* button = element(Element::BurningTime);
    // A press while the tip still shows would lay a second one over it. The old one goes first,
    // and the new one starts its own wait of 2.
    if (Node* old = button->childByName("TipNode")) old->removeFromParent();
    auto tip = Node::create();
    button->addChild(tip, 1, "TipNode");

    NineSlice* box = drawPanel(tip, "06_c-1_stage_iteminfobox.png", {10, 10, 1, 1}, {}, {60, 45});
    box->setAnchor(Anchor::left);
    box->setOpacity(150);
    Label* text = _putStr(tip, 0, 0, HudRules::burningTimeText(*game_.get()), tipStyle);
    text->setAlign(Align::Left, AlignV::Center);
    // The box can be sized only once the text has been measured. A text 200 wide gives a box of
    // 240; the height grows with the number of lines but does not fall below that of the box as
    // drawn.
    box->setContentSize({text->width() + 40, std::max(box->height(), text->height() + 15)});
    // The box is anchored at its left end, so half its width leads to its middle.
    text->setPosition(box->position() + Vec2{box->width() / 2, 0});
    tip->run(act::sequence({act::wait(2), act::removeSelf()}));
}
