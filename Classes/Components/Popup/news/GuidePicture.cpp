/*
 * Shows the guide picture for game().guidePage and, once it is closed, runs what belongs to that
 * page. GuidePopup() opens the picture or goes straight to followUp(), and closing the picture
 * leads there too. One page leads on to a gift page by calling GuidePopup() again.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/host/VillagePopup.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"

using namespace PopupParts;

namespace {

/// The pages after which something happens.
enum Page { HeldDefence = 4, LostDefence = 5, BeforeGift = 7, PastTheLast = 14, Gift = 102 };

// Pads to three digits: page 4 gives guide_t004.png.
std::string pictureOf(int page) { return formatted("guide_t%03d.png", page); }

void giveArmy(int armyId, int level) {
    auto army = make<CArmyData>();
    army->initData(armyId, firstNobleGrade, level);
    game().AddArmyCard(army);
}

// A case that breaks goes on to push BackToVillage. One that returns leaves that out, because the
// guided button or another picture takes over.
void followUp(int page) {
    constexpr int heldLog = 1, lostLog = 0, guidedButtonTag = 505;
    switch (page) {
        case HeldDefence:
            game().debug_AddBattleLog(heldLog);
            break;
        case LostDefence:
            game().debug_AddBattleLog(lostLog);
            game().worldLayer->setTouch(true);
            return _enableButtons(game().gameScene->childByTag(guidedButtonTag), true);
        case BeforeGift:
            // Set before the call, since the picture reads the page while it is built. The false
            // matters as well: 102 is beyond 14, so with true the gift would be given without its
            // picture.
            game().guidePage = Gift;
            return game().popViewLayer->GuidePopup(false);
        case Gift:
            giveArmy(501, 6);
            giveArmy(507, 7);
            break;
        default:
            break;
    }
    game().PushStatus(VillageStatus::BackToVillage);
}

/// A page of the guide for new players. Only its button closes it.
class GuidePicture : public VillagePopup {
public:
    GuidePicture() : VillagePopup({.closeEffect = silence}) { setTag(CPopViewLayer::newsTag); }

private:
    void build() override {
        drawSprite(this, pictureOf(game().guidePage));
        scheduleOnce("onGuidePopup", 0.3f, [this] {
            SetButton(this, "ui_popup_close.png", {this, &GuidePicture::close},
                      {.name = "CloseButton", .x = 1229, .y = 248});
        });
    }
    void closed() override {
        // Must come before followUp(), which may change guidePage; the name would then be that of
        // the next picture.
        Pictures::removeTexture(pictureOf(game().guidePage));
        followUp(game().guidePage);
    }
};

}  // namespace

void CPopViewLayer::GuidePopup(bool first) {
    if (first && game().guidePage >= PastTheLast) return followUp(game().guidePage);
    open<GuidePicture>();
}
