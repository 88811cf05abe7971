/*
 * Builds the exploration screen of the office: two counters, an info button and a panel for each
 * of three civilisations. drawView clears the office layers, draws the header and the panels and
 * then fills in the figures through updateLayout. Each panel calls updateLayout again whenever its
 * exploration moves on, so the counters and all the panels are brought up to date together. The
 * counter buttons and a panel's leaveCallback are the ways out to other screens, and both clear up
 * the office before leaving.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/defence/CExploreNode.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

using namespace Office;

namespace {

constexpr int counterY = 508, countTag = 343;

// The status is a template argument, so each use is a plain function without captures that can be
// handed over as a button's handler. The worker house is selected before the status is pushed, so
// that the new screen finds the selection in place.
template <VillageStatus Screen>
void goForMore() {
    office().closeAction();
    game().selectedObject = game().buildings.positionOf(game().workerHouse);
    game().PushStatus(Screen);
}

// Handed to the panels as leaveCallback. Besides releasing the background it takes the office's
// code off the back key, which would otherwise still answer for a screen that is gone.
void leaveForShop() {
    office().ReleaseBG();
    backKey().deleteSubSeq(BackCode::WarOffice);
}

Node* drawCounter(std::string_view name, int x, Node* icon, MenuItem::Function getMore) {
    Node* button = SetButton(office().getBGLayer(), "ui_main_gage_bg.png", std::move(getMore),
                             {.name = name, .x = x, .y = counterY, .tag = 1});
    // Half the icon's width less 24 keeps a centred icon's left edge at -24 whatever its size: one
    // 60 wide is placed at x = 6. Without an icon the counter has just its plus sign.
    if (icon) drawSprite(button, icon, {.x = icon->width() / 2 - 24, .y = 20});
    drawSprite(button, "ui_main_icon_plus.png", {.x = button->width() - 20, .y = 19});
    return button;
}

void drawButtonInnerCountLabel(Node* button, int count, size_t total) {
    // The old label is found by its tag and removed first, or each update would write one more
    // text over the last. The new one ends 45 short of the right edge, clear of the plus sign at
    // 20.
    button->removeChildByTag(countTag);
    _putStrImg(button, whole(button->width()) - 45, whole(button->height() / 2), Align::Right,
               formatted("%d/%d", count, total), "_base_num", countTag);
}

// The alert is made without its own close button, so the OK button below the frame is added to
// close it.
void showTreasure() {
    AlertPopupLayer* info = AlertPopupLayer::create({818, 602}, "", localizable("CExploreLayer_001"), CloseButton::No);
    Node* box = info->frameNode();
    _putText(box, center, center, localizable("CExploreLayer_000"), Style::onPaper.sized(30),
             {.width = box->width() - 60});
    SetButton(box, {"ui_buy_btn02.png", "popup-txt-yes.png"}, {info, &AlertPopupLayer::close},
              {.name = "OKButton", .y = -55, .z = OfficeZ::Panel});
    info->show(BackCode::Info);
}

/// A panel for each civilisation, below the numbers of heroes and villagers who are free to go.
class CExploreLayer : public OfficeScreen {
public:
    void drawView() override {
        addPlistCache("UI_Explore.plist");
        addPlistCache("Text_Explore.plist");
        office().clearLayers();
        drawHeader();
        for (int civil : {Civil::Asia, Civil::Europe, Civil::America}) drawPanelOf(civil);
        // This comes last because it writes into the counters and goes through the panels made
        // above.
        updateLayout();
    }

private:
    void drawHeader() {
        Node* layer = office().getBGLayer();
        drawSprite(layer, "07_heroexplo_txt.png", {.x = 649, .y = 575});
        heroCountButton_ = drawCounter("HeroCountButton", 246, drawSprite(nullptr, "07_heroexplo_hero_icon.png"),
                                       goForMore<VillageStatus::HeroPurchase>);
        workerCountButton_ = drawCounter("WorkerCountButton", 466, GetItemIcon(Icon::Villager),
                                         goForMore<VillageStatus::BuildingUpgrade>);
        SetButton(layer, {"ui_common_btn07.png", "07_heroexplo_infobtn.png"}, showTreasure,
                  {.name = "ExplorationInfoButton", .x = 1050, .y = counterY, .z = OfficeZ::Panel});
    }

    void drawPanelOf(int civil) {
        auto panel = CExploreNode::createWithCivil(civil);
        panel->statusCallback = {this, &CExploreLayer::updateLayout};
        panel->leaveCallback = {this, leaveForShop};
        // The panels stand 365 apart: civilisations 1, 2 and 3 lie at x = 284, 649 and 1014, the
        // middle one in line with the title.
        drawSprite(office().getBGLayer(), panel, {.x = civil * 365 - 81, .y = 241});
        exploreNodes_.push_back(panel);
    }

    // One change can alter the free heroes and villagers for every civilisation, so all panels are
    // asked. That costs little, as a panel whose status is the same returns at once.
    void updateLayout() {
        drawButtonInnerCountLabel(heroCountButton_, Exploration::freeHeroCount(), game().heroList.size());
        drawButtonInnerCountLabel(workerCountButton_, Exploration::freeVillagerCount(), game().villagers.size());
        for (CExploreNode* panel : exploreNodes_) panel->updateViewState();
    }

    RefPtr<Node> heroCountButton_, workerCountButton_;
    std::vector<RefPtr<CExploreNode>> exploreNodes_;
};

}  // namespace

RefPtr<OfficeScreen> Office::makeExplorationView() { return make<CExploreLayer>(); }
