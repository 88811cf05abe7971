/*
 * Lays out a row of hero cards in a sideways scrolling list and hands the chosen hero to
 * choiceCallback. While init runs, add_HeroList draws a card for each hero and gives a choose
 * button just to those who are neither exploring nor current. A press on it leads to choose, which
 * closes the popup and then reports the hero. The owner must therefore have set choiceCallback
 * before the player can press.
 */
#include "Classes/office/defence/CExploreChoiceHeroPopupLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/heroes/HeroRow.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/ScrollView.h"

using namespace Office;

namespace {

constexpr TextStyle titleStyle = Style::outlined.aligned(Align::Left);

}  // namespace

RefPtr<CExploreChoiceHeroPopupLayer> CExploreChoiceHeroPopupLayer::create() {
    return makeWith<CExploreChoiceHeroPopupLayer>(&CExploreChoiceHeroPopupLayer::init);
}

bool CExploreChoiceHeroPopupLayer::init() {
    if (!initWithOpacity(230)) return false;
    Node* content = contentNode();
    drawHeroRowBackdrop(content);

    auto list = ScrollView::create(contentSize(), ScrollDirection::Horizontal);
    content->addChild(list);
    int count = 0;
    for (const CHeroData* hero : game().heroList) add_HeroList(list, *hero, count++);
    // The last card's x plus the first card's x leaves the same margin at both ends: with cards at
    // 150, 450 and 750 the list is 750 + 150 = 900 wide.
    list->setInnerSize({HeroCard::xOf(count - 1) + HeroCard::xOf(0), Height});

    _putStr(content, 17, 680, localizable("CExploreChoiceHeroPopupLayer_000"), titleStyle.sized(32));
    _putStr(content, 17, 642, localizable("CExploreChoiceHeroPopupLayer_001"), titleStyle);
    SetButton(content, "ui_full_close_btn.png", {this, &CExploreChoiceHeroPopupLayer::close},
              {.name = "CloseButton", .x = 1230, .y = 675, .z = OfficeZ::Panel});
    return true;
}

void CExploreChoiceHeroPopupLayer::add_HeroList(Node* list, const CHeroData& hero, int index) {
    HeroCard card(list, hero.heroId, index);
    if (!card.isKnown()) return;
    Skeleton* figure = card.drawFigure();
    card.drawInfoButton({});
    // Exploring is tested before current, so a hero who is both gets the dark card and no ring.
    if (hero.isExploring) {
        card.shade(HeroCard::dark, HeroCard::dark);
        setEquipBaseItem(figure, hero.heroId);
    } else if (hero.isCurrent) {
        card.markAsCurrent("ui_hero_ring.png", 67);
    } else {
        card.shade({96, 96, 96}, {166, 166, 166});
        // The button holds the hero's key, not the record, which is looked up at the press.
        card.drawChooseButton({this, [this, heroId = hero.heroId] { choose(heroId); }});
    }
}

void CExploreChoiceHeroPopupLayer::choose(int heroId) {
    close();
    // If the key no longer has a record, the popup just closes and nothing is reported.
    if (CHeroData* hero = game().getHeroDataWithHeroId(heroId)) choiceCallback(hero);
}
