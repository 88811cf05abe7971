/*
 * Builds the overlay's buttons and changes the few that depend on level, login or purchases.
 * initButtons goes through the groups; addElement makes a button and files it under its Element,
 * which is how ButtonCB later recognises the sender and how the badges find their place. Buttons
 * that need another face or callback are made with addSwellingButton and filed by setElement. The
 * methods at the end run after building: they unlock the battle button and add, replace or remove
 * the buttons for platform, achievements and login.
 */
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/Components/Menu/SelectCallbackMenuItemSprite.h"
#include "Classes/app/purchases/PurchaseRecovery.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/social/chat/ChatThumbnailNode.h"
#include "Classes/village/people/CSecretUnit.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <ranges>

namespace {

// The columns are measured from the right edge, 70 apart, so the buttons keep their distance to it
// when Width changes.
constexpr int rightColumn = Width - 50, secondColumn = rightColumn - 70, thirdColumn = rightColumn - 140;
constexpr int shopColumn = Width - 68;
// The icon and the lock are found again by these tags when openAttackBtn undoes the lock.
constexpr int battleIconTag = 110, battleLockTag = 2111;
constexpr std::string_view plainButton = "ui_main_btn_sub_bg.png", platformPicture = "00_main_google.png";

constexpr TextStyle lockStyle{.size = 20, .color = {216, 188, 125}, .outline = {38, 24, 6}, .kerning = 4};

ButtonPlace at(std::string_view name, Coordinate x, Coordinate y, int tag, int z = 0) {
    return {.name = name, .x = x, .y = y, .z = z, .tag = tag, .press = Press::Grow};
}

// Shared by initRightButtons and drawPlatformLoginBtn, so the login button stands in the same
// place whichever of them makes it.
ButtonPlace platformLoginPlace() { return at("PlatformLoginButton", thirdColumn, 476, 512); }

MenuItemSprite* addSwellingButton(Node* parent, Node* face, MenuItem::Function function, const ButtonPlace& place,
                                  float scale = 1, float heldScale = 1.15f) {
    auto item = SelectCallbackMenuItemSprite::create(face, nullptr, std::move(function));
    item->setScale(scale);
    item->swellUnderFinger(heldScale);
    return addButton(parent, item, place);
}

void drawLoopingFigure(Node* button, std::string_view figure, std::string_view name) {
    Skeleton* skeleton = drawSkeletonFile(button, figure, center, center, 1, 0);
    // Without the figure the button still works, just without the movement. Whoever looks the
    // figure up by name must therefore expect null, as updateLordQuestButtonNoticeIcon does.
    if (!skeleton) return;
    skeleton->setName(name);
    skeleton->setSkew({});
    skeleton->play(0, "animation", true);
}

// The battle icon must have been drawn on the button before, since it is looked up by its tag and
// darkened. What is changed here is taken back in openAttackBtn, so the two have to be kept in
// step.
void lockBattleButton(MenuItemSprite* button) {
    button->setEnabled(false);
    button->normalImage()->setColor({128, 128, 128});
    button->childByTag(battleIconTag)->setColor({192, 192, 192});
    Sprite* lock = drawSprite(button, "ui_object_lock.png",
                              {.name = "BattleLock", .y = button->height() / 2 + 5, .z = frontZ, .tag = battleLockTag});
    _putText(lock, center, 70, formatted(localizable("CObjectManager_000"), CGlobalData::firstBattleLevel), lockStyle,
             {.width = 140});
}

bool hasSale() {
    constexpr int shopTabs = 35;
    // Only the lowest bit of a tab's value counts: 3 means a sale, 2 does not. Tabs 0 to 34 are
    // asked, up to the first hit.
    return std::ranges::any_of(std::views::iota(0, shopTabs),
                               [](int tab) { return tables().getShopEventTab(tab) & 1; });
}

void decorateShop(Node* button) {
    if (hasSale()) drawSprite(button, "shop_sale_icon.png", {.x = 30, .y = 60, .z = 9999});

    constexpr Vec2 sparkles[] = {{6, 60}, {22, 74}, {41, 86}, {71, 57}, {80, 69}};
    // The first sparkle fades from 0 to 255, the second from 255 to 0, and so on.
    uint8_t first = 0;
    for (Vec2 place : sparkles) {
        auto second = static_cast<uint8_t>(255 - first);
        drawSprite(button, "ui_main_img_shop_tk01.png", {.x = place.x, .y = place.y, .z = frontZ})
            ->run(doFadeRepeat(first, second, 0.3f));
        first = second;  // neighbours blink in turn
    }
    drawSprite(button, "ui_main_img_shop_light.png", {.x = 52, .y = 43, .z = -1})
        ->run(act::forever(act::rotateBy(0.1f, 5)));
}

// With a list of 7 rewards it is over from the 8th login on, or at once when the attendance type
// is 0, for which a press would open nothing. Reward data that is not a list counts as not over,
// so the button stays visible.
bool isNewUserAttendanceOver() {
    const Value& rewards = tables().getAttendanceRewardData()["NewUserRewards"];
    const CWebClient& client = *CWebClient::getInstance();
    return rewards.isList() && (client.getLoginCount(EAttendanceType::Attendance) > static_cast<int>(rewards.size()) ||
                                client.getAttendanceType() == 0);
}

}  // namespace

// ---- Building

void kelMorUILayer::initButtons() {
    initInfoButtons();
    initArmyFrame();
    // A visitor gets the information, the army frame and the burning time, but no buttons that act
    // on the village. element() is then null for the others, which later code has to ask for.
    if (!game_->isVisiting) {
        initBattleButtons();
        initShopButtons();
        initRightButtons();
        initLeftButtons();
    }
    initBurningTimeButton();
}

MenuItemSprite* kelMorUILayer::addElement(Element which, std::string_view picture, const ButtonPlace& place) {
    MenuItemSprite* button = SetButton(this, picture, {this, &kelMorUILayer::ButtonCB}, place);
    // ButtonCB knows a button by its entry here. One that is not filed falls through to the tags
    // of the army frame.
    setElement(which, button);
    return button;
}

void kelMorUILayer::initBattleButtons() {
    constexpr std::string_view picture = "ui_main_battle_btn_bg.png";
    MenuItemSprite* battle = addElement(Element::Battle, picture, at("BattleButton", Width - 325, 69, 519));
    drawSprite(battle, "pvp_butten_new.png", {.x = 80, .z = frontZ, .tag = battleIconTag});
    // Must come after the icon is drawn, because locking darkens it.
    if (game_->GetLevel() < CGlobalData::firstBattleLevel) lockBattleButton(battle);
    drawShine(battle, 0.2f, frontZ);

    Node* stage = addElement(Element::Stage, picture, at("StageButton", Width - 115, 69, 520));
    drawSprite(stage, "ui_main_battle_stage.png", {.x = 93, .z = frontZ});
    drawShine(stage, 0.4f, frontZ);
}

void kelMorUILayer::initShopButtons() {
    decorateShop(addElement(Element::Shop, "ui_main_img_shop.png", at("ShopButton", shopColumn, 200, 515)));
    // Built in any case and hidden by way of its parent node, so that it can appear later without
    // being built again. It shows at first only if a purchase is open.
    addElement(Element::PendingPurchase, "00_Icon_Shop_Item_unpaid_Call.png",
               at("PendingPurchaseButton", Width - 180, 200, pendingPurchaseTag))
        ->parent()
        ->setVisible(hasOpenPurchase());

    // An empty node serves as the face, so the pressable area does not depend on the picture drawn
    // into it. At a scale of 0.8 it takes up 160 by 128.
    auto room = Node::create();
    room->setContentSize({200, 160});
    Node* store = addSwellingButton(this, room, {this, &kelMorUILayer::ButtonCB},
                                    at("TreasureStoreButton", shopColumn, 310, 0, 1), 0.8f, 0.9f);
    drawSprite(store, "ui_main_treasure_store.png", {.y = 56, .z = frontZ});
    drawLoopingFigure(store, "ui_treasure_store", "TreasureShine");
    // Hidden rather than left out below the level, because openAttackBtn makes it visible later
    // without asking whether it exists.
    store->setVisible(game_->GetLevel() >= CSecretUnit::firstLevel);
    setElement(Element::TreasureStore, store);

    // Above the store, whose empty room reaches under it.
    addElement(Element::MedalShop, "medal_main_icon.png", at("MedalShopButton", shopColumn, 390, 0, 1))->setScale(0.8f);
}

void kelMorUILayer::initRightButtons() {
    RefPtr<Node> preview = ChatThumbnailNode::create();
    drawSprite(this, preview, {.x = 1135, .y = 620, .anchor = Anchor::right});
    chatPreview_ = preview;
    drawSprite(addElement(Element::Settings, plainButton, at("SettingsButton", rightColumn, 682, 510)),
               "ui_main_icon_setting.png");
    addElement(Element::EventPage, "main_Icon_Ui_Left_S_Event.png", at("EventPageButton", rightColumn, 622, 509));
    drawSprite(addElement(Element::Chat, plainButton, at("ChatButton", secondColumn, 622, 509)),
               "ui_main_btn_chat.png");
    // For a player who is logged in platformLoginButton stays empty, and drawPlatformLoginBtn
    // makes the button if it is needed later.
    if (CWebClient::getInstance()->isGuest)
        platformLoginButton = addElement(Element::PlatformLogin, "00_main_top_ui_gamecenter.png", platformLoginPlace());

    addElement(Element::Attendance, "00_main_attendance.png", at("AttendanceButton", secondColumn, 540, 511));
    addElement(Element::NewUserAttendance, "00_main_attendance_new.png",
               at("NewUserAttendanceButton", thirdColumn, 540, 511))
        ->setVisible(!isNewUserAttendanceOver());
    addElement(Element::Friends, "main_icon_friend_small.png", at("FriendButton", rightColumn, 536.5f, 507));

    Node* mail = addElement(Element::Mail, "00_main_post.png", at("MailButton", rightColumn, 476, 508));
    RefPtr<Node> scroll = GetSprite("main_icon_quset_small.png");
    // Brings the scroll to the width of the mail button: with widths of 60 for the mail and 75 for
    // the scroll the scale is 0.8. A picture without width would mean a division by zero, so it
    // keeps 1.
    float likeMail = scroll->width() > 0 ? mail->width() / scroll->width() : 1;
    setElement(Element::Quests, addSwellingButton(this, scroll, {this, &kelMorUILayer::ButtonCB},
                                                  at("QuestButton", secondColumn, 472.5f, 501, 1), likeMail));
}

void kelMorUILayer::initLeftButtons() {
    MenuItem::Function press{this, &kelMorUILayer::ButtonCB};
    addElement(Element::Packages, "main_icon_pack.png", at("PackageButton", 60, 205, 1));
    addElement(Element::Roulette, "ui_btn_roulette_icon.png", at("RouletteButton", 165, 205, 506));
    setElement(Element::DevelopmentQuests, addSwellingButton(this, GetSprite("main_icon_level_pack.png"), press,
                                                             at("DevelopmentQuestButton", 60, 310, 526, 1)));
    setElement(Element::LevelUpRewards, addSwellingButton(this, GetSprite("level_up_reward_popup_icon.png"), press,
                                                          at("LevelUpRewardButton", 165, 310, 528, 1)));
    addElement(Element::WarBook, "ui_main_btn_warbook.png", at("WarBookButton", 60, 415, 504, 1));

    // Has a callback of its own, so a press does not pass through ButtonCB and its conditions, and
    // the sound is played in didTouchLordQuestButton.
    Node* lord =
        addSwellingButton(this, GetSprite("00_main_top_ui_quest02.png"),
                          {this, &kelMorUILayer::didTouchLordQuestButton}, at("LordQuestButton", 60, 530, 0, 1));
    // The name is the link to the badges: updateLordQuestButtonNoticeIcon finds the figure by it.
    drawLoopingFigure(lord, "ui_main_monarch", "lordBtnAnimation");
    setElement(Element::LordQuests, lord);
}

void kelMorUILayer::initBurningTimeButton() {
    addPlistCache("DetailLayer_Texture_01.plist");
    MenuItemSprite* button = addElement(Element::BurningTime, "Images/DetailLayer/main_burning_time_icon_bg.png",
                                        at("BurningTimeIcon", 165, 530, 0, frontZ));
    // Replaces the callback set by addElement. This button is also there on a visit, when ButtonCB
    // returns at once, so its tip would not open that way.
    button->setCallback({this, &kelMorUILayer::didTouchBurningTimeButton});
    drawSprite(button, "main_burning_time_icon_3.png");
    // The member keeps the parent node, not the button filed under Element::BurningTime.
    // Visibility is set on the parent, while the tip is hung on the button itself.
    burningTimeButton = button->parent();
    burningTimeButton->setName("BurningTimeButton");
    burningTimeButton->setVisible(game_->isBurningTime());
}

// ---- What changes later

void kelMorUILayer::openAttackBtn() {
    auto* battle = static_cast<MenuItemSprite*>(element(Element::Battle));
    // There is no battle button on a visit. Where there is one, initShopButtons has run too, so
    // the treasure store further down needs no question of its own.
    if (!battle) return;
    battle->removeChildByTag(battleLockTag);
    battle->childByTag(battleIconTag)->setColor({});
    battle->normalImage()->setColor({});
    // In another view the button loses its lock and its dark colour but stays disabled.
    if (isInNormalView()) battle->setEnabled(true);
    element(Element::TreasureStore)->setVisible(true);
    // The merchant may be missing; the store's button appears all the same.
    if (CSecretUnit* merchant = game_->merchant) {
        merchant->setVisible(true);
        merchant->StartMove();
        merchant->SetTalk();
    }
    drawSkeletonAction(battle, {battle->width() / 2 - 8, center},
                       {.figure = "open_battlebtn", .animation = "animation", .tag = 1});
}

void kelMorUILayer::drawGoogleBtn(Vec2 position) {
    // Removes the button of an earlier call first, so that a second call moves it instead of
    // adding another.
    removeElement(Element::Platform);
    addElement(Element::Platform, platformPicture, at("PlatformButton", position.x, position.y, 525));
}

void kelMorUILayer::drawAchievementsBtn(Vec2 position) {
    // Works as a switch: the first call adds the button, the next one takes it away. A press on
    // the platform button comes here with a place 65 to the left of its own.
    if (element(Element::Achievements)) return removeElement(Element::Achievements);
    addElement(Element::Achievements, "00_main_achieve.png", at("AchievementsButton", position.x, position.y, 524));
}

void kelMorUILayer::drawPlatformLoginBtn() {
    // Only a guest is offered the login. The buttons for platform and achievements make way for
    // it, and a login button that exists already is shown again rather than built twice.
    if (!CWebClient::getInstance()->isGuest) return;
    removeElement(Element::Achievements);
    removeElement(Element::Platform);
    if (!platformLoginButton)
        platformLoginButton = addElement(Element::PlatformLogin, platformPicture, platformLoginPlace());
    platformLoginButton->setVisible(true);
}
