/*
 * Shows all heroes in a sliding row, where the player chooses one of his own or buys one of his
 * civilisation. drawView() blocks touch and shows the busy sign, then drawHeroChoice() builds the
 * row and slides it in, after which touch returns. Choosing goes through setHeroData() and redraws
 * the cards, because they read the hero flags. Buying asks first, then the server, and books the
 * price only on success before it chooses the new hero.
 */
#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/BrownQuestion.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/heroes/HeroRow.h"
#include "Classes/office/heroes/HeroStats.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <deque>

using namespace Office;

namespace {

int civilOf(int heroId) { return game().GetHeroInfo(heroId, 1).activeCivil; }
int priceOf(int heroId) { return game().GetHeroInfo(heroId, 1).buyPrice; }

/// Those of the player's civilisation come first, the newest in front.
std::deque<int> heroesInOrder() {
    std::deque<int> ids;
    // Pushing to the front reverses the order of his own civilisation: if 1 and 3 of four heroes
    // belong to it, the row reads 3, 1, 2, 4.
    for (int id = 1; id <= tables().getMaxHeroData(); ++id)
        civilOf(id) == game().civil ? ids.push_front(id) : ids.push_back(id);
    return ids;
}

/// For a hero of another civilisation. It is loaded once the row has begun to slide in.
void drawPortraitLater(Node* stand, int heroId) {
    std::string picture = formatted("ui_selecthero%02d.png", heroId);
    auto draw = [stand, picture] {
        constexpr float room = 270;  // below his name
        Sprite* portrait = drawSprite(
            stand, picture, {.y = stand->height() - 25, .z = 1, .tag = HeroCard::figureTag, .anchor = Anchor::bottom});
        // Only shrinks: a portrait 540 high is scaled by 0.5, while one of 200 gives 270 / 270 and
        // keeps its size.
        portrait->setScale(room / std::max(portrait->height(), room));
        portrait->setFlipX(true);
        portrait->setColor(HeroCard::dark);
        setGray(portrait);
        stand->setColor(HeroCard::dark);
    };
    // Half a second falls within the slide, which runs from 0.3 to 0.8. Timer and loading are both
    // tied to the stand, as the card may be gone by then when the row is redrawn.
    stand->scheduleOnce("portrait", 0.5f, [stand, picture, draw] { Pictures::loadLater(picture, {stand, draw}); });
}

/// Who the current hero is, along the lower edge.
void drawHeroContents() {
    constexpr int barTag = 401;
    Node* layer = office().getBGLayer();
    // The bar is drawn anew after each choice, so the former one must go first.
    layer->removeChildByTag(barTag);
    Node* bar = drawPanel(layer, "MercUI_black-bg.png", {}, {Width, 108}, {MidX, 54}, OfficeZ::Panel, barTag);
    bar->setOpacity(64);
    const CHeroData* hero = game().getHeroDataWithHeroId(office().heroId);
    if (!hero) return;
    _CARD_DATA_INFO info = game().GetHeroInfo(hero->heroId, hero->level);
    _putStr(bar, 46, 88, info.name, {.color = {230, 230, 230}, .align = Align::Left});
    _putText(bar, 46, 56, info.contents, {.size = 18, .color = {175, 175, 175}, .align = Align::Left},
             {.width = 980, .height = 40});
}

/// A row of all heroes: the player chooses among his own, and buys those of his civilisation.
class HeroPurchaseView : public OfficeScreen {
public:
    void drawView() override {
        office().contentId = OfficeContent::HeroChoice;
        office().setTouch(false);
        office().showBusy();
        // The short delay lets the busy sign appear before the row is built, which takes up the
        // thread.
        scheduleOnce("drawHeroChoice", 0.1f, [this] { drawHeroChoice(); });
    }

    ListSliding listSliding() const override { return {ListSliding::Axis::Horizontal, HeroCard::step, cardCount_}; }

    /// It may be left before its row has slid in.
    void cleanup() override {
        OfficeScreen::cleanup();
        // Leaving early cuts off the slide that would have given touch back, so it is done here,
        // provided the office still exists.
        if (game().officeLayer) giveTouchBack();
    }

private:
    // With a popup open, touch stays off for the office beneath.
    static void giveTouchBack() { office().setTouch(!office().popup()); }

    void drawHeroChoice() {
        office().clearLayers();
        office().background()->setColor(HeroCard::dark);
        drawHeroRowBackdrop(office().getBGLayer());
        drawHeroes();

        Node* row = office().getListLayer();
        row->setPosition(Width, 0);
        // The row starts one screen width to the right, and touch returns as the last step, so no
        // card can be pressed while it moves.
        row->run(act::sequence({act::wait(0.3f), act::ease(Ease::ExponentialOut, act::moveTo(0.5f, {0, 0})),
                                act::call(this, giveTouchBack)}));
        backKey().pushUnlessOnTop(BackCode::HeroChoice);
    }

    void drawHeroes() {
        office().getListLayer()->removeAllChildren();
        cardCount_ = 0;
        // The index grows for every id, even if the card turns out unknown and add_HeroList()
        // leaves its place empty.
        for (int heroId : heroesInOrder()) add_HeroList(heroId, cardCount_++);
        drawHeroContents();
        // Ends the busy sign that drawView() or choiceHero() put up, so each path that shows it
        // must come through here.
        office().hideBusy();
    }

    void add_HeroList(int heroId, int index) {
        HeroCard card(office().getListLayer(), heroId, index);
        if (!card.isKnown()) return;
        const CHeroData* owned = game().getHeroDataWithHeroId(heroId);
        int civil = civilOf(heroId);
        // The current hero gets his full figure even if he is of another civilisation.
        if (civil == game().civil || (owned && owned->isCurrent))
            card.drawFigure();
        else
            drawPortraitLater(card.stand(), heroId);
        card.drawInfoButton([](Node* button) { openViewHeroInfo(button->tag()); });

        // What follows covers the rest: an owned hero who is exploring is shaded and gets no
        // button, a foreign one not owned shows his civilisation's sign, and one of the player's
        // civilisation can be bought.
        if (owned && !owned->isExploring) return drawOwned(card, *owned);
        card.shade(HeroCard::dark, owned ? Color3{} : HeroCard::dark);
        if (owned) return;
        if (civil != game().civil) return drawCivilSign(card.stand(), civil, center, 125);
        MenuItemSprite* buy =
            SetButton(card.stand(), "ui_buy_btn.png", {this, [this, heroId] { checkBuyHero(heroId); }},
                      {.name = formatted("BuyHero%d", heroId), .y = -25, .z = OfficeZ::Button, .tag = heroId});
        drawBuyBtnIMG(buy, Currency::Cash, priceOf(heroId));
    }

    void drawOwned(HeroCard& card, const CHeroData& hero) {
        if (hero.isCurrent) {
            card.markAsCurrent("ui_hero_stand_light_02.png", card.stand()->height() / 2 + 35);
        } else {
            card.shade(HeroCard::dark, HeroCard::dark);
            card.drawChooseButton({this, [this, heroId = hero.heroId] { choiceHero(heroId); }});
        }
        // Clear of the info button, also behind a short name.
        Vec2 place = card.namePlace() - Vec2{0, 53};
        ActingButtonItem::createWithParentNode(
            card.stand(), hero.heroId, ActingButtonItem::UiType::ActingSmall, {},
            {.name = formatted("HeroActing%d", hero.heroId), .x = place.x, .y = place.y, .z = 1000, .tag = 1});
    }

    void choiceHero(int heroId) {
        office().showBusy();
        // The new choice must be set before the redraw, since the cards take their marks and
        // buttons from it.
        scheduleOnce("choiceHero", 0.1f, [this, heroId] {
            setHeroData(heroId);
            drawHeroes();
        });
    }

    void checkBuyHero(int heroId) {
        showBrownQuestion(localizable("kelMorPopViewLayer_283"),
                          formatted(localizable("kelMorPopViewLayer_284"), priceOf(heroId)),
                          {this, [this, heroId] { buyHero(heroId); }});
    }

    void buyHero(int heroId) {
        int price = priceOf(heroId);
        // Without enough cash the purchase ends here, before any request is sent.
        if (!office().canPay(Lack::Cash, price)) return;

        Callback<void()> choose{this, [this, heroId] { choiceHero(heroId); }};
        // The request belongs to game() and not to this view, so cash and quest progress are
        // booked even if the player has left meanwhile. Only `choose` is tied to the view.
        CWebClient::ask(&game(), [price, choose](int result) {
            // On a refusal nothing is paid, counted or chosen.
            if (result != 0) return GuildLayer::showServerErrorCodeMessage(result);
            game().UseCash(price);
            QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::HeroBought, 1);
            choose();
        })->BuyHeroCard(heroId, ECostType::Cash);
    }

    int cardCount_ = 0;
};

}  // namespace

RefPtr<OfficeScreen> Office::makeHeroPurchaseView() { return make<HeroPurchaseView>(); }
