/*
 * Ties the office's hero and wall buttons to what they do. heroButtons() answers a table that
 * pairs button ids with plain functions, which pass on to the hero and wall operations. The
 * purchase button instead opens its view directly and lets the current hero speak.
 */
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/gate/Gate.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"

namespace Office {

namespace {

void openHeroPurchase(Node*) {
    office().showView(OfficeView::HeroPurchase, OfficeContent::HeroChoice);
    // Without a current hero the view still opens; only his word is left out.
    if (const CHeroData* hero = game().currentHero) game().PlayVocTalk(hero->heroId);
    office().closeButton->setVisible(true);
}

void openHeroUpgrade(Node*) {
    game().PlayEffect(Effect::Button);
    openViewHeroUpgrade(office().heroId);
}

void confirmHeroUpgrade(Node* sender) {
    game().PlayEffect(Effect::Button);
    setHeroUpgrade(sender);
}

void openWallUpgrade(Node*) {
    game().PlayEffect(Effect::Button);
    openViewWallUpgrade();
}

}  // namespace

ButtonTable heroButtons() {
    using enum OfficeButton;
    // Static, so the rows outlive this call.
    static constexpr ButtonAction actions[] = {
        {HeroPurchase, openHeroPurchase},
        {HeroUpgrade, openHeroUpgrade},
        {ConfirmHeroUpgrade, confirmHeroUpgrade},
        {WallUpgrade, openWallUpgrade},
        {ConfirmWallUpgrade, [](Node*) { setWallUpgrade(); }},
    };
    return actions;
}

}  // namespace Office
