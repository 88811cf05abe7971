/*
 * Draws item pictures, equipment, army cards and player details onto nodes, choosing most frames
 * by formatting numbers from the record into a file name. drawSimpleArmySlotIcon and
 * drawArmySlotIcon share drawFace for ground, unit and rank; getCardIMG builds its larger card
 * itself, but shares the level text, the rank picture and the lookup of army values. These values
 * come from the game's data through infoOf, except in _drawArmyIcon, whose caller hands them in.
 * Parts of a card are children of the card, so their places are worked out from its size and not
 * from the slot's.
 */
#include "Classes/common/drawing/Icons.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/TableIds.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

RefPtr<Sprite> GetItemIcon(Icon icon) {
    struct Picture {
        Icon icon;
        const char* frame;
    };
    // Gold has no row here and gets its picture from the fallback below, like every other value
    // without a row. Experience and Star share one frame.
    constexpr Picture pictures[] = {
        {Icon::Food, "ui_main_icon_food.png"},
        {Icon::Cash, "ui_main_icon_cash.png"},
        {Icon::Item, "icon-item.png"},
        {Icon::Villager, "00_main_top_item_06-2.png"},
        {Icon::Shield, "ui_main_icon_sheid.png"},
        {Icon::Experience, "ui_main_icon_star.png"},
        {Icon::Star, "ui_main_icon_star.png"},
        {Icon::ActionPoints, "ui_main_icon_acting.png"},
        {Icon::GuildCoins, "Images/GuildLayer/GuildMercLayer/09_a_guildcoin_small.png"},
        {Icon::AttackPoints, "ui_main_icon_actpoint.png"},
        {Icon::Defence, "ui_main_icon_defence.png"},
        {Icon::Crevice, "ui_main_icon_crevice.png"},
        {Icon::Attack, "icon-attack.png"},
        {Icon::Life, "icon-heart.png"},
        {Icon::GoldAndFood, "icon-goldfood.png"},
        {Icon::Ranking, "icon-minirank.png"},
    };
    const Picture* found = std::ranges::find(pictures, icon, &Picture::icon);
    return Sprite::fromFrame(found == std::end(pictures) ? "ui_main_icon_gold.png" : found->frame);
}

// The scale is the wanted size divided by the picture's own: one that is 150 wide gets 0.5 for a
// width of 75. A picture of zero width keeps its scale, as the division would have no result.
void stretchTo(Node* picture, float width, float height) {
    if (picture->width() > 0) picture->setScale(width / picture->width(), height / picture->height());
}

// ---- Equipment

Color3 itemGradeColor(int grade) {
    constexpr Color3 colors[] = {{111, 111, 111}, {0, 86, 37}, {16, 92, 156}, {98, 6, 202}, {183, 2, 0}, {232, 207, 0}};
    // Grades 0 to 5 index the table; one outside it, such as -1 or 6, gets white.
    return grade >= 0 && grade < static_cast<int>(std::size(colors)) ? colors[grade] : Color3{255, 255, 255};
}

// Large lifts the icon by 35 to make room for rank and name below it, and adds the coloured light.
// Small shows only icon, rank and level.
void drawItemIcon(Node* slot, const CEquipItem* item, ItemSlot layout) {
    if (!slot || !item) return;
    constexpr int iconTag = 159, lightTag = 160, gradeTag = 165;
    // Cut to whole points: a slot 151 high has its middle at 75.
    int width = whole(slot->width()), height = whole(slot->height()), middle = whole(slot->height() / 2);
    bool isLarge = layout == ItemSlot::Large;

    Sprite* icon = drawSprite(slot, formatted("item_icon_%04d.png", item->itemId), {.z = 1, .tag = iconTag});
    float side = isLarge ? 104 : 84;
    stretchTo(icon, side, side);
    icon->setPosition(slot->contentSize().middle() + Vec2{0, isLarge ? 35.0f : 0.0f});
    std::string grade = formatted("ui_item_rank_%02d.png", item->grade);
    Color3 color = itemGradeColor(item->grade);
    if (isLarge) {
        drawSprite(slot, grade, {.y = 68, .z = 1, .tag = gradeTag});
        // Raised by 35 like the icon, so both share a centre. Its z stays 0, which keeps it behind
        // the icon with 1.
        drawSprite(slot, "ui_hero_list_box_light.png", {.y = middle + 35, .tag = lightTag})->setColor(color);
        // The highest grade's yellow is too light for the plate below it.
        constexpr Color3 darkGold{112, 62, 0};
        Label* name = _putText(slot, center, 26, localizable(item->itemName), {.size = 20, .kerning = 1},
                               {.width = 130, .height = 52, .shrink = 4, .lift = 4});
        name->setLineHeight(22);
        // Tests the number and not the colour, so grades above 5, for which itemGradeColor answers
        // white, also get the dark gold.
        name->setColor(item->grade < 5 ? color : darkGold);
    } else {
        drawSprite(slot, grade, {.x = 32, .y = 15, .z = 1, .tag = gradeTag});
    }

    // Level 0 shows no number; from 1 on it reads "+1", right-aligned so that longer numbers grow
    // to the left.
    if (item->level >= 1) {
        Label* level = _putStr(slot, width - 10, height - 26, formatted("+%d", item->level),
                               {.size = 20, .outline = {30, 20, 10}, .kerning = 4, .align = Align::Right});
        level->setZOrder(1);
        level->setName("EnchantLevel");
        // Yellow marks an item that has reached its highest level, in the large layout only.
        if (isLarge && item->level >= item->maxLevel) level->setColor({255, 255, 0});
    }
    const auto& newItems = game().newsInfo->newItemKeys;
    // The mark goes by itemKey, whereas the picture goes by itemId. Its z of 5003 puts it in front
    // of the icon, light and rank.
    if (isLarge && std::ranges::find(newItems, item->itemKey) != newItems.end())
        drawSprite(slot, "ui_hero_item_new.png", {.x = 10, .y = height - 10, .z = 5003, .anchor = Anchor::topLeft});
}

// ---- Armies

namespace {

constexpr Color4 levelColor{255, 255, 255, 251};
constexpr Color4 highLevelColor{255, 130, 0};
constexpr Color4 costColor{74, 255, 255};
constexpr Color4 darkOutline{47, 2, 0};

// The level is passed on as it stands, even when it is unknownLevel.
_AMRY_DATA_INFO infoOf(const CArmyData& army) {
    return game().GetArmyInfo(army.armyId, army.grade, army.level, army.titleAwarded);
}

std::string levelText(const CArmyData& army) {
    return army.level == unknownLevel ? "Lv.??" : formatted("Lv.%d", army.level);
}

/// "base_05.png", or "base_05_a.png" for an army with a title.
std::string rankPicture(std::string_view base, int grade, bool titleAwarded) {
    return formatted(titleAwarded ? "%s_%02d_a.png" : "%s_%02d.png", base, grade);
}

// The id is padded to two digits and the grade is not: army 7 of grade 3 gives
// "war_unit_Icon07_3.png".
std::string unitPicture(int armyId, int grade) { return formatted("war_unit_Icon%02d_%d.png", armyId, grade); }

/// Answers the card, on which picture and rank have this z.
Sprite* drawFace(Node* slot, int armyId, int grade, bool titleAwarded, int z) {
    // Hides only the slot's own picture. The card is its child, so it stays visible only while the
    // slot doesn't pass its opacity on.
    slot->setOpacity(0);
    Sprite* card = drawSprite(slot, formatted("ui_card_bg_%02d.png", grade), {.z = 1});
    drawSprite(card, unitPicture(armyId, grade), {.z = z});
    drawSprite(card, rankPicture("ui_unit_rank", grade, titleAwarded),
               {.x = whole(card->width()) - 10, .y = whole(card->height()) - 8, .z = z, .anchor = Anchor::topRight});
    return card;
}

}  // namespace

Sprite* drawSimpleArmySlotIcon(Node* slot, int armyId, int grade, bool titleAwarded) {
    // The id is tested before drawFace runs, so a negative one leaves the slot visible. The z of 0
    // keeps picture and rank from going behind the card, as they do in drawArmySlotIcon.
    return slot && armyId >= 0 ? drawFace(slot, armyId, grade, titleAwarded, 0) : nullptr;
}

Sprite* drawArmySlotIcon(Node* slot, const CArmyData* army, CardCorner corner) {
    if (!slot || !army) return nullptr;
    // The card is a frame; what it frames lies behind it.
    constexpr int behind = -1;
    Sprite* card = drawFace(slot, army->armyId, army->grade, army->titleAwarded, behind);
    int width = whole(card->width()), height = whole(card->height());
    _AMRY_DATA_INFO info = infoOf(*army);

    // The level must exceed maxLevel, not just reach it: with a maxLevel of 50, 51 counts and 50
    // doesn't. The result decides both the light and the colour of the level.
    bool hasTranscended = (army->grade == lastNormalGrade || army->grade >= titleGrade) && army->level > army->maxLevel;
    if (hasTranscended) {
        // Without a skeleton the card simply goes without its light.
        if (Skeleton* light = drawSkeletonFile(card, "effect_line", 522, -12, 5005, 1)) {
            light->setSkew({});
            light->play(0, "animation", true);
        }
    }
    // A getType of 0 shows nothing, 1 shows the star, and every other value the card icon. Source
    // and Level use the same corner, so at most one of them is drawn.
    if (corner == CardCorner::Source && info.getType != 0)
        drawSprite(card,
                   info.getType == 1 ? "Images/DetailLayer/star_level_up_icon.png" : "Images/DetailLayer/card_icon.png",
                   {.x = 25, .y = 23});
    if (corner == CardCorner::Level)
        _putStrShadow(card, 10, 20, levelText(*army),
                      {.size = 22,
                       .color = hasTranscended ? highLevelColor : levelColor,
                       .outline = darkOutline,
                       .outlineWidth = 1,
                       .kerning = 4,
                       .align = Align::Left},
                      behind);
    drawSprite(card, formatted("ui_icon_unit_attibute_%02d.png", info.soldierType),
               {.x = width - 10, .y = 25, .z = behind, .anchor = Anchor::right});
    _putStrShadow(
        card, 10, height - 20, formatted("%d", info.summonCost),
        {.size = 24, .color = costColor, .outline = darkOutline, .outlineWidth = 1, .kerning = 4, .align = Align::Left},
        behind);
    if (army->locked) drawSprite(card, "ui_sasin_lock.png", {.x = 22.5f, .y = 100, .scale = 0.65f});
    return card;
}

// The cost is taken from the info that is handed in, but the level from the army. Unlike the
// cards, this draws straight onto the slot, places things by the slot's size and leaves its
// opacity alone.
void _drawArmyIcon(Node* slot, const CArmyData* army, const _AMRY_DATA_INFO& info) {
    if (!slot || !army) return;
    int width = whole(slot->width()), height = whole(slot->height());
    drawSprite(slot, unitPicture(army->armyId, army->grade), {.scale = 0.82f});
    drawSprite(slot, "ui_unit_star.png", {.x = width - 14, .y = height - 16, .z = 5});
    _putStrShadow(slot, 8, 12, levelText(*army), {.size = 13, .outline = black, .kerning = 1, .align = Align::Left});
    _putStr(slot, 14, height - 10, formatted("%d", info.summonCost), {.size = 14});
}

// ---- The large card

Sprite* getCardIMG(Node* parent, const CArmyData* army) {
    if (!army) return nullptr;
    struct TextPlace {
        int level;
        int name;
    };
    // Heights of the level and the name, indexed by grade from 0 to 7.
    constexpr TextPlace places[] = {{52, 30}, {52, 30}, {52, 30}, {57, 32}, {57, 32}, {57, 32}, {57, 32}, {52, 25}};
    constexpr Color4 outline{0, 2, 0};
    // Grades above 5 share frame, skin and decoration of 5, while name plate and rank use the real
    // grade: grade 7 combines "ui_card_frame_05.png" with "ui_card_name_07.png".
    int frame = std::min(army->grade, 5);
    bool isNoble = army->grade >= firstNobleGrade;

    Sprite* card = drawSprite(parent, formatted("ui_card_frame_%02d.png", frame));
    int width = whole(card->width()), height = whole(card->height());
    _AMRY_DATA_INFO info = infoOf(*army);

    // Indexed by the distance from Civil::Asia, so the order must follow the numbers of the
    // civilisations. An army whose activeCivil lies outside Asia to America gets no badge.
    constexpr const char* badges[] = {"ui_card_sb_as.png", "ui_card_sb_eu.png", "ui_card_sb_am.png"};
    if (info.activeCivil >= Civil::Asia && info.activeCivil <= Civil::America)
        drawSprite(card, badges[info.activeCivil - Civil::Asia]);
    if (Skeleton* unit = drawSkeleton(card, formatted("WarUnit%03d", army->armyId), center, 65, 0, 1)) {
        setArmySkin(unit, frame);
        unit->setScale(isNoble ? 1 : 1.5f);
        // Only the first worn item counts, and it may be null. The aura appears only when that
        // item is made for this very army, by its uniqueArmyId.
        const CEquipItem* weapon = army->wornItems[0];
        if (weapon && weapon->uniqueArmyId == army->armyId) drawWeaponAura(unit, army->armyId);
    }

    drawSprite(card, formatted("ui_card_deco_%02d.png", frame), {.y = 5, .anchor = Anchor::bottom});
    if (army->grade >= 3) drawSprite(card, formatted("ui_card_name_%02d.png", army->grade), {.y = 55});
    drawSprite(card, rankPicture("ui_unit_big_rank", army->grade, army->titleAwarded),
               {.x = width - 8, .y = height - 8, .tag = 10000, .anchor = Anchor::topRight});
    _putStrShadow(card, 8, height - 20, formatted("%d", info.summonCost),
                  {.size = 20,
                   .color = costColor,
                   .outline = darkOutline,
                   .outlineWidth = 1,
                   .kerning = 4,
                   .align = Align::Left});

    // A grade above 7 uses the last row, and a negative one the first. The explicit int is needed
    // because std::size is unsigned and clamp wants one type for all three arguments.
    TextPlace place = places[std::clamp<int>(army->grade, 0, std::size(places) - 1)];
    // An orange level means that the army is at least of titleGrade and above its maxLevel.
    bool hasTranscended = army->grade >= titleGrade && army->level > army->maxLevel;
    _putStrShadow(card, center, place.level, levelText(*army),
                  {.size = 16, .color = hasTranscended ? highLevelColor : levelColor, .outline = outline, .kerning = 4})
        ->setName("LevelLabel");
    _putTextShadow(card, center, place.name, info.armyName, {.size = 22, .outline = outline, .kerning = 4},
                   {.width = 240, .shrink = 3, .lift = -4});
    return card;
}

// ---- Players

Sprite* drawProfileIMG(Node* parent, int civil, float x, float y, int z, int tag) {
    // An unknown civilisation gets the picture of Asia, so the file name is always one of the
    // three.
    int shown = civil < Civil::Asia || civil > Civil::America ? Civil::Asia : civil;
    Sprite* picture = drawSprite(parent, formatted("ui_profile_%02d.png", shown), {.x = 0, .y = 0, .z = z, .tag = tag});
    stretchTo(picture, 75, 75);
    // Set directly instead of through Place, so here -1 is a real coordinate and not the middle of
    // the parent.
    picture->setPosition(x, y);
    return picture;
}

static Color4 civilColor(int civil) {
    constexpr Color4 colors[] = {{255, 135, 155}, {38, 214, 240}, {255, 148, 33}};
    // Unlike the picture, the colour doesn't fall back to Asia: an unknown civilisation is written
    // in white.
    return civil >= Civil::Asia && civil <= Civil::America ? colors[civil - Civil::Asia] : white;
}

void drawUserInfo(Node* parent, int level, int civil, std::string_view photoAddress, std::string_view name,
                  PhotoSide side) {
    if (!parent) return;
    // The first line of text stands 42 below the upper edge and the others 25 and 53 below the
    // first: on a parent 100 high, at 58, 33 and 5.
    int width = whole(parent->width()), top = whole(parent->height()) - 42;
    bool onRight = side == PhotoSide::Right;
    // The two sides mirror each other: the frame stands 48 from its edge and the text starts 96
    // from it, aligned towards the frame.
    Sprite* frame = drawSprite(parent, "ui_photo_frame01.png",
                               {.x = onRight ? width - 48 : 48, .y = whole(parent->height() / 2 + 8)});
    // The picture lies behind the frame with z -1, centred by the frame's own size.
    if (photoAddress.empty()) {
        Vec2 middle = frame->contentSize().middle();
        drawProfileIMG(frame, civil, middle.x, middle.y, -1, 0);
    }
    auto write = [&](int y, std::string_view text, int fontSize, Color4 color) {
        _putStrShadow(parent, onRight ? width - 96 : 96, y, text,
                      {.size = fontSize,
                       .color = color,
                       .outline = {32, 32, 32},
                       .kerning = 2,
                       .align = onRight ? Align::Right : Align::Left});
    };
    write(top, formatted("Lv.%d", level), 20, white);
    write(top - 25, name, 20, {255, 233, 47});
    write(top - 53, getCivilString(civil), 16, civilColor(civil));
}

void drawEmotionMsg(Node* node, int taunt) {
    if (!node) return;
    // The texts are themselves the keys given to localizable, so changing a character changes what
    // is looked up.
    constexpr const char* keys[] = {"푸악, 내가 이겼넹ㅋㅋ\nㅋㅋ미안해서 어쩔ㅋㅋ\nㅋㅋㅋㅋㅋ",
                                    "정말 허접한 전투였어..\n음~이 여유", "으구으구~\n졌쪄용?쯧쯧쯧ㅋㅋㅋ"};
    // Taunts count from 1 and the array from 0. Any number outside 1 to 3 never reaches the array.
    std::string text = taunt >= 1 && taunt <= 3 ? localizable(keys[taunt - 1]) : "";
    // The y of -15 is a real place below the parent's lower edge; only -1 means the middle.
    _putStrShadow(node, center, -15, text, {.size = 30, .outline = black, .kerning = 6});
}
