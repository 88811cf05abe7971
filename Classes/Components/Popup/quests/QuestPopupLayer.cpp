/*
 * Shows lists of quests in a popup, one at a time, with a tab and a badge for each. init builds
 * the frame, lets the virtual createTabButton add the lists, and then sets what is visible. Lists,
 * tabs and badges are matched by index alone, so they must be added in the same order. Claims and
 * a reset of the quests update the badges, and closing fetches the mail first if the number of
 * missions has changed.
 */
#include "Classes/Components/Popup/quests/QuestPopupLayer.h"

#include "Classes/Components/Menu/CTabButtonNode.h"
#include "Classes/Components/Popup/quests/CQuestTableView.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"
#include "engine/scene/Events.h"

namespace {

struct Tab {
    PERIOD_TYPE period;
    std::string_view name;
    const char* textKey;
};
// In the order of the tabs from the left; openTab_ is an index into it.
constexpr Tab tabs[] = {
    {PERIOD_TYPE::Daily, "DailyTab", "QuestPopupLayer_002"},
    {PERIOD_TYPE::Weekly, "WeeklyTab", "QuestPopupLayer_003"},
    {PERIOD_TYPE::Monthly, "MonthlyTab", "QuestPopupLayer_004"},
    {PERIOD_TYPE::Permanent, "PermanentTab", "QuestPopupLayer_001"},
};

RefPtr<Sprite> tabFace(std::string_view picture, const Tab& tab, Color4 color) {
    RefPtr<Sprite> face = GetSprite(picture);
    _putTextScale(face, center, center, localizable(tab.textKey), {.size = 32, .color = color}, 110);
    return face;
}

}  // namespace

RefPtr<QuestPopupLayer> QuestPopupLayer::create() { return makeWith<QuestPopupLayer>(&QuestPopupLayer::init); }

QuestPopupLayer::QuestPopupLayer() = default;
QuestPopupLayer::~QuestPopupLayer() = default;

bool QuestPopupLayer::init() {
    if (!initWithSize({796, 620}, localizable("QuestPopupLayer_000"), "", CloseButton::Yes)) return false;
    // Kept for closing, which compares it with the count at that time.
    missionsAtOpening_ = game().missions.size();
    loadSheets({"UI_Common_RewardListView.plist", "UI_Friend.plist", "UI_Hunt_Common.plist"});
    contentNode()->setPosition(contentNode()->position() - Vec2{0, 20});
    // Has to exist before createTabButton, because the lists and the badges become its children.
    setFrameNode(drawPanel(panel(), "ui_list_scroll_box.png", {}, {727, 483}, {panel()->width() / 2, 27}));
    frameNode()->setAnchor(Anchor::bottom);

    // A subclass's version runs here, as the object is fully constructed by the time init is
    // called.
    createTabButton();
    updateViewState();
    updateBadgeIcon();
    setName("QuestPopupLayer");
    Events::listen("InitQuest", this, &QuestPopupLayer::didResetQuests);
    return true;
}

void QuestPopupLayer::createTabButton() {
    drawTabBar(panel(), 0);
    // The tabs stand at x 114, 248, 382 and 516, and each badge 80 further left in the coordinates
    // of the lists' box.
    for (float x = 114; const Tab& tab : tabs) {
        addList(CQuestTableView::createWithPeriodType(tab.period));
        addTab(tab.name, tabFace("00_common_tap06.png", tab, white), tabFace("00_common_tap05.png", tab, {51, 39, 24}),
               {x, 544}, {x - 80, 544});
        x += 134;
    }
}

// ---- Parts

void QuestPopupLayer::addList(const RefPtr<CQuestTableView>& list) {
    list->setTableView({736, 467}, {-4, 4}, {736, 136}, static_cast<int>(list->missions().size()), 1,
                       ScrollDirection::Vertical);
    // Every list reports its claims here, so a badge goes out once nothing is left to claim.
    list->rewardedCallback = {this, &QuestPopupLayer::updateBadgeIcon};
    frameNode()->addChild(list);
    lists_.push_back(list);
}

void QuestPopupLayer::drawTabBar(Node* parent, int z) {
    tabBar_ = CTabButtonNode::create();
    tabBar_->tabChangeCallback = {this, &QuestPopupLayer::didChangeTab};
    parent->addChild(tabBar_, z);
    if (parent == panel()) frameNode()->bringToFront();  // its badges lie on the tabs
}

void QuestPopupLayer::addTab(std::string_view name, Node* openFace, Node* closedFace, Vec2 position, Vec2 badge) {
    auto tab = MenuItemToggle::create({MenuItemSprite::create(openFace), MenuItemSprite::create(closedFace)});
    tab->setName(name);
    tab->setPosition(position);
    // The bar reports a tab by number, so the order of adding decides which list it opens.
    tabBar_->addChild(tab);

    Sprite* mark = drawSprite(frameNode(), "ui_main_icon_new.png",
                              {.name = std::string(name) + "Badge", .x = badge.x, .y = badge.y, .scale = 0.7f});
    mark->setFlipX(true);
    badges_.push_back(mark);
}

Node* QuestPopupLayer::drawBanner() {
    // The node has no size of its own: what callers draw at 0, 0 lies in the middle of the strip,
    // and the panel at -1 stays behind it.
    auto banner = Node::create();
    drawSprite(contentNode(), banner, {.x = MidX, .y = 595});
    drawPanel(banner, "ui_list_scroll_box.png", {}, {727, 90}, {}, -1);
    return banner;
}

Node* QuestPopupLayer::titleBar() const {
    return contentNode()->childByTag(PopupPart::Frame)->childByTag(PopupPart::Plate);
}

// ---- State

void QuestPopupLayer::updateViewState() {
    // Hidden lists are kept, not rebuilt, so each still has its scroll position when its tab is
    // opened again.
    for (int tab = 0; CQuestTableView * list : lists_) list->setVisible(tab++ == openTab_);
}

void QuestPopupLayer::updateBadgeIcon() {
    const QuestDataManager& quests = *QuestDataManager::getInstance();
    // Counts the badges and not the lists, so a popup with a list but no tabs passes through
    // without work. Each badge needs a list at its index.
    for (size_t tab = 0; tab < badges_.size(); ++tab) badges_[tab]->setVisible(quests.hasReward(lists_[tab]->period()));
}

void QuestPopupLayer::didChangeTab(int tab) {
    game().PlayEffect(Effect::Select);
    // Set before the view is updated, because updateViewState and its overrides read it.
    openTab_ = tab;
    updateViewState();
}

void QuestPopupLayer::didResetQuests() {
    // Hidden lists are refreshed as well, since changing tabs only shows a list and doesn't read
    // it again. The lists go before the badges because reading them can make missions claimable.
    for (CQuestTableView* list : lists_) list->refresh();
    updateBadgeIcon();
}

// ---- Closing

void QuestPopupLayer::closing() {
    AlertPopupLayer::closing();
    // Captures nothing of the popup, so it can still run when the answer comes after the popup has
    // gone.
    auto leave = [] { game().PushStatus(VillageStatus::BackToVillage); };
    // With the same count the player leaves at once. Otherwise the village has to wait until the
    // mail list has been answered.
    if (game().missions.size() == missionsAtOpening_)
        leave();
    else
        CWebClient::ask().whenAnswered(leave)->GetPostList();  // rewards come by mail
    game().PlayEffect(Effect::Close);
}
