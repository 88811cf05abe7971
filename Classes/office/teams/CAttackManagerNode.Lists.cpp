/*
 * Fills the attack manager's tabs with army cards, mercenaries or heroes, and answers taps on
 * cards and team slots. The cards shown are those in the office's ownedArmies, and the index of a
 * tapped cell counts in that same list, so list and table must be renewed together. A tap that
 * puts a card into the team or takes one out ends in didChangeTeam, which brings the list, the
 * slots and the save button up to date. Heroes stand side by side, with heroCount_ as both the
 * place of the next one and the length of the row. The team concerned is the one editedTeam names.
 */
#include "Classes/office/teams/CAttackManagerNode.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/defence/CHeroFormationLayer.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/heroes/HeroRow.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/lists/ArmySorting.h"
#include "Classes/office/lists/CArmyTableView.h"
#include "Classes/office/teams/TeamFrame.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"

using namespace Office;

namespace {

constexpr Vec2 listMiddle{940, 310};
constexpr int cardsPerRow = 5, heroStep = 345;
constexpr Vec2 tablePlace{620, 133};
constexpr TextStyle countStyle{
    .size = 24, .color = {228, 147, 40}, .outline = {53, 36, 10, 128}, .kerning = 4, .align = Align::Left};
constexpr TextStyle buttonStyle{.size = 32, .color = {255, 248, 226}, .outline = {86, 36, 0}, .kerning = 4};

struct SlotRow {
    float y;
    std::string_view title;
    float titleY;
};
constexpr float rowHeight = 165;
// The order counts: slots are numbered through the rows, so the first entry gets the first
// slotsPerRow slots and the second the ones after them.
constexpr SlotRow slotRows[] = {
    {115, "01_c_unitpage_unitbox_title_normal.png", rowHeight + 4},
    {293, "01_c_unitpage_unitbox_title_noble.png", rowHeight},
};

bool isForHire(const CGuildArmyData& mercenary) {
    // It must have no hire time, belong to another account and not stand in the attack team
    // already.
    return mercenary.hireTime.empty() && mercenary.ownerId != CWebClient::getInstance()->accountId &&
           !isFindArmySlot(mercenary.army, TeamKind::Attack);
}

bool isTooDear(const _AMRY_DATA_INFO& info) {
    const CObjectManager* armyOffice = game().armyOffice;
    // A cost equal to the limit of the office's level still fits. Without an army office there is
    // no limit.
    return armyOffice && info.summonCost > armyOffice->getOBJ_ArmyCost(armyOffice->getOBJ_Level());
}

/// The defence has less room, and so smaller buttons.
MenuItemSprite* drawWordButton(Node* parent, std::string_view textKey, MenuItem::Function function,
                               const ButtonPlace& place) {
    MenuItemSprite* button = SetButton(parent, "ui_buy_btn02.png", std::move(function), place);
    Label* word = _putStr(button, center, center, localizable(textKey), buttonStyle, 1);
    if (editedTeam() == TeamKind::Defence) {
        button->setScale(0.75f);
        // The word is inside the button and shrinks with it: 0.75 times 1.15 leaves it at about
        // 0.86 of its size, so it stays readable.
        word->setScale(1.15f);
    }
    return button;
}

}  // namespace

// ---- Armies

void CAttackManagerNode::drawArmyTab(Node* box) {
    drawPanel(box, "ui_armyList_bg2.png", {}, {750, 328}, {5, box->height() - 59}, -2)->setAnchor(Anchor::topLeft);
    // Empty for now: listArmies writes the count, and it also switches the note below, so both
    // must exist before the first listing.
    slotCountLabel_ = _putStr(box, 36, box->height() / 2 + 8, "", countStyle, 102);
    emptyNote_ = PopupParts::drawEmptyNote(this, listMiddle, "EmptyList_Cards");
    emptyNote_->setZOrder(OfficeZ::Title);
    office().getListLayer()->setClip(600, 143, Width - 600, 315);

    RefPtr<CArmyTableView> table = CArmyTableView::create();
    // Replaces the plain table by the one for mercenaries. The code after it treats both alike.
    if (tab_ == AttackManagerTab::Mercenaries) table = CGuildArmyTableView::create();
    table->setAttackManagerView(true);
    office().getListLayer()->addChild(table, 0, OfficeTag::ArmyTable);
    table_ = table;
    onOffice_.push_back(drawArmySortNode(&office(), {1050, 470}, 10));
    onOffice_.push_back(drawScrollShade(tablePlace + Vec2{-27, 6}, 715));

    slotPanel_ = Node::create();
    addChild(slotPanel_, OfficeZ::Title);
    drawAttackManagerArmySlots();
    ButtonArmySort();
}

// Refills the shared list with the cards that can still be chosen, then updates the note for an
// empty list and the count.
void CAttackManagerNode::listArmies() {
    std::vector<RefPtr<CArmyData>>& cards = office().armies().ownedArmies;
    cards.clear();
    bool isGuild = tab_ == AttackManagerTab::Mercenaries;
    if (isGuild) {
        for (const CGuildArmyData* mercenary : game().guildArmyList)
            if (isForHire(*mercenary)) cards.push_back(mercenary->army);
    } else {
        for (CArmyData* card : game().armyList)
            if (!card->guildLent && !isFindArmySlot(card, editedTeam())) cards.push_back(card);
    }
    emptyNote_->setVisible(cards.empty());
    // For mercenaries the listed cards are counted. For the player's own cards the game is asked,
    // because the list leaves some of them out.
    int count = isGuild ? static_cast<int>(cards.size()) : game().getUseArmyInventoryCount();
    slotCountLabel_->setText(formatted("%d/%d", count, game().GetMaxArmySlot()));
}

void CAttackManagerNode::drawAttackManagerArmy() {
    // There is a table only once drawArmyTab has made one.
    if (!table_) return;
    listArmies();
    table_->setTableView({825, 310}, tablePlace, {127.05f, tab_ == AttackManagerTab::Mercenaries ? 149.6f : 128},
                         static_cast<int>(office().armies().ownedArmies.size()), cardsPerRow,
                         ScrollDirection::Vertical);
    table_->tableView()->setTapReach(tapReach);
}

void CAttackManagerNode::drawAttackManagerArmySlots() {
    // Drawn from nothing each time, so that no second slot with the same tag remains for
    // didTapSlots to find.
    slotPanel_->removeAllChildren();
    int slot = 0;
    for (const SlotRow& row : slotRows) {
        Node* plate = drawTeamPlate(slotPanel_, rowHeight, {2, row.y});
        drawSprite(slotPanel_, row.title, {.x = 87, .y = row.y + row.titleY, .z = 1});
        for (float column = 0; column < slotsPerRow; ++column, ++slot) {
            // The first slot lies 68 right of the plate's position and each further one 108 more,
            // so the third is at 284. The tag carries the number that didTapSlots looks for.
            Node* seen =
                drawTeamSlot(slotPanel_, slotsOf(editedTeam())[slot], openSlotsOf(editedTeam())[slot],
                             plate->position() + Vec2{68 + 108 * column, 86}, 0, TeamFrame::firstSlotTag + slot);
            // A slot with a card is transparent itself.
            if (seen->opacity() == 0) seen = seen->children().front();
            // Names count from 1, tags from 0.
            seen->setName(formatted("TeamSlot%d", slot + 1));
        }
    }
}

ListSliding CAttackManagerNode::listSliding() const {
    // Only the heroes slide as a row; the other tabs get the default, as their table scrolls by
    // itself.
    return tab_ == AttackManagerTab::Heroes ? ListSliding{ListSliding::Axis::Horizontal, heroStep, heroCount_}
                                            : ListSliding{};
}

void CAttackManagerNode::didTap(Vec2 point) {
    if (!table_) return;
    int index = table_->getTouchTableItemIndex(point);
    // No cell was hit, so the tap may be meant for a team slot.
    if (index < 0) return didTapSlots(point);
    game().PlayEffect(Effect::Button);
    const auto& cards = office().armies().ownedArmies;
    // The last row may be partly empty: with 11 cards in rows of 5, the indexes 11 to 14 have no
    // card.
    if (index < std::ssize(cards)) didTapCard(*cards[index]);
}

void CAttackManagerNode::didTapCard(CArmyData& card) {
    _AMRY_DATA_INFO info = game().GetArmyInfo(card.armyId, card.grade, card.level, card.titleAwarded);
    if (info.eventType >= 1 || isTooDear(info)) {
        // The notice about cost is used only when cost is the sole obstacle and the card is the
        // player's own. Otherwise the general one appears.
        bool isOnlyDear = info.eventType < 1 && tab_ == AttackManagerTab::Armies;
        return notice(isOnlyDear ? "Solider_not_equip1" : "Solider_not_equip");
    }
    // Without a place for the card the team is unchanged, and nothing is drawn anew.
    if (setFindEquipArmySlot(&card, editedTeam())) didChangeTeam();
}

void CAttackManagerNode::didTapSlots(Vec2 point) {
    for (int slot = 0; slot < 2 * slotsPerRow; ++slot) {
        if (!slotPanel_->childByTag(TeamFrame::firstSlotTag + slot)->containsWorld(point)) continue;
        game().PlayEffect(Effect::Button);
        // A tap on an empty slot ends here, after the sound.
        if (!slotsOf(editedTeam())[slot]) return;
        emptyArmySlot(slot, editedTeam());
        // The loop must end here, since didChangeTeam replaces the slots it goes through.
        return didChangeTeam();
    }
}

void CAttackManagerNode::didChangeTeam() {
    // First, because the row count and the refresh below rely on the new list.
    listArmies();
    // Counts rows, not cards, and rounds up: 10 cards need 2 rows, 11 need 3, and none need 0.
    table_->setMaxSell((static_cast<int>(office().armies().ownedArmies.size()) + cardsPerRow - 1) / cardsPerRow);
    table_->refresh();
    drawAttackManagerArmySlots();
    updateSaveButton();
}

// ---- Heroes

void CAttackManagerNode::drawAttackManagerHero() {
    constexpr int okZ = 1005, settingsZ = 1006;
    bool isDefence = viewState_ == EViewState::Defence;
    office().getListLayer()->setClip(595, 0, Width - 605, Height);
    // Once a hero is picked for the defence, the settings of his formation take the place of the
    // hero list.
    if (isDefence && office().defenseHeroPicked) {
        auto settings = FormationLayer::CHeroFormationLayer::create(game().heroFormation);
        if (settings) office().addChild(settings, settingsZ);
        return onOffice_.push_back(settings.get());
    }

    for (int id = 1; id <= tables().getMaxHeroData(); ++id) {
        const CHeroData* hero = game().getHeroDataWithHeroId(id);
        // Ids without hero data are passed over, and so is the hero who already holds the place:
        // the defence hero in the defence, the current one elsewhere.
        if (hero && !(isDefence ? hero->isDefenseHero : hero->isCurrent)) add_AttackHeroList(id);
    }
    // After the loop, because add_AttackHeroList does the counting.
    PopupParts::drawEmptyNote(office().getListLayer(), listMiddle, "EmptyList_Heroes")->setVisible(heroCount_ == 0);
    if (!isDefence) return;
    Node* ok = drawWordButton(&office(), "CommonText_001", leaveDefenceHeroList,
                              {.name = "DefenceHeroOKButton", .x = 935, .y = 180, .z = okZ});
    drawPanel(ok, "Images/GuildLayer/GuildMercLayer/guild_li_top_line.png", {}, {910, 0}, {ok->width() / 2, 100});
    // The menu around the button is what gets noted, not the button alone.
    onOffice_.push_back(ok->parent());
}

void CAttackManagerNode::add_AttackHeroList(int heroId) {
    constexpr int figureTag = 156;
    bool isDefence = viewState_ == EViewState::Defence;
    // The first hero stands at 740, the second at 1085, the third at 1430. The count goes up here,
    // so each call takes the next place.
    Node* light = drawSprite(office().getListLayer(), "ui_hero_stand_light_01.png",
                             {.x = 740 + heroStep * heroCount_++, .y = 261, .tag = heroId});
    // Exploring matters only outside the defence. Such a hero is still shown, but darker and
    // without a button to choose him.
    bool isAway = !isDefence && game().getHeroDataWithHeroId(heroId)->isExploring;
    light->setColor(isAway ? HeroCard::dark : Color3{96, 96, 96});
    // In the defence his name lies higher, and must not reach his face.
    if (Node* figure = drawHeroFigure(light, heroId, center, whole(light->height()) - (isDefence ? 0 : 25), figureTag))
        figure->setColor(isAway ? HeroCard::dark : Color3{166, 166, 166});

    int level = levelOfHero(heroId);
    float nameY = light->height() / 2 + (isDefence ? 58 : 0);
    _putStr(light, center, nameY, game().GetHeroInfo(heroId, level).name, Style::outlined.sized(26), 2);
    _putStr(light, center, nameY + 28, formatted("Lv.%02d", level), Style::outlined, 2);
    if (isAway) return;
    drawWordButton(light, "CExploreChoiceHeroPopupLayer_002", {this, [this, heroId] { choiceHero(heroId); }},
                   {.name = formatted("ChooseHero%d", heroId), .y = isDefence ? 40 : -40, .z = OfficeZ::Button});
}

void CAttackManagerNode::choiceHero(int heroId) {
    backKey().deleteSubSeq(BackCode::AttackManager);
    setHeroData(heroId);
    // Set before the manager is drawn again, because drawAttackManagerHero reads it to show the
    // formation settings instead of the list.
    if (viewState_ == EViewState::Defence) office().defenseHeroPicked = true;
    onAttackManager(AttackManagerTab::Heroes, Backup::No);
}
