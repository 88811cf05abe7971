/*
 * Fills a pop-up with the player's details. doActViewMyInfo takes the frame of
 * CClearTicketRewardPopupLayer, swaps its title picture and hangs the rest on that title: a strip,
 * the flag and a board with five rows. drawRow places a row with its heading, then drawValue or
 * drawExperience writes into the row it returns. The values are read from the game once, before
 * the pop-up is shown.
 */
#include "Classes/village/hud/PlayerInfo.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/stages/CClearTicketRewardPopupLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

namespace {

constexpr Rect panelMiddle{94, 38, 1, 1};
constexpr TextStyle valueStyle = Style::outlined.sized(24);

Node* drawBoard(Node* title) {
    Node* board = drawPanel(title, "00_MyInfo_bg01.png", panelMiddle, {485, 380},
                            placeOn(title, whole(title->width() / 2 + 133), -32));
    board->setAnchor(Anchor::top);
    Node* frame =
        drawPanel(board, "00_MyInfo_frame_02_box.png", panelMiddle, {475, 370}, placeOn(board, center, center));

    constexpr float inset = 17;
    float right = frame->width() - inset, top = frame->height() - inset, rotation = 90;
    // The same corner picture serves for each corner, from the bottom left round by the right. The
    // turn falls by 90 each time: 90, 0, -90, -180.
    for (Vec2 corner : {Vec2{inset, inset}, {right, inset}, {right, top}, {inset, top}}) {
        drawSprite(frame, "00_MyInfo_frame_01.png", {.x = corner.x, .y = corner.y})->setRotation(rotation);
        rotation -= 90;
    }
    return board;
}

void drawFlag(Node* title, int civil, int age) {
    Sprite* flag = drawSprite(title, "00_MyInfo_flag_02.png",
                              {.x = whole(title->width() / 2 - 250), .y = -42, .anchor = Anchor::top});
    drawSprite(flag, "00_MyInfo_flag_01.png", {.y = whole(flag->height() - 5)});

    // Ages and civilisations count from 1, so both are checked before 1 is taken off. Outside the
    // tables the flag stays without a mark. Ages 1 and 2 share a metal; age 3 with civilisation 2
    // gives "S_Eu".
    constexpr std::string_view metals[] = {"C", "C", "S", "G"}, regions[] = {"Asia", "Eu", "America"};
    if (age < 1 || age > std::ssize(metals) || civil < 1 || civil > std::ssize(regions)) return;
    drawSprite(flag, formatted("00_Civilization_Mark_%s_%s.png", metals[age - 1], regions[civil - 1]),
               {.x = whole(flag->width() / 2 + 1)});
}

Node* drawRow(Node* board, int index, std::string_view heading) {
    // On the board's height of 380 the rows 0 to 4 are centred at 322, 255, 188, 121 and 54.
    Node* row = drawPanel(board, "00_MyInfo_title_textbox.png", {25, 25, 1, 1}, {432, 57},
                          placeOn(board, center, whole(board->height() - 58) - 67 * index));
    drawSprite(row, "00_MyInfo_dot.png", {.x = 20});
    drawSprite(row, heading, {.x = 90});
    return row;
}

void drawValue(Node* row, std::string_view value) {
    constexpr float room = 250;
    scaleToFont(_putStrShadow(row, 265, center, value, valueStyle), room);
}

void drawExperience(Node* row, const CGlobalData& game) {
    Sprite* gauge = drawSprite(row, "00_MyInfo_exp_bg.png", {.x = 285, .y = row->height() / 2 - 3});
    _drawGage(gauge, "00_MyInfo_exp_bar.png", game.getExpPercent());
    // The gauge's text counts within the present level, so the value for the level before is taken
    // off. With 1500 gained and 1200 for that level it reads 300. Level 1 has no level before it
    // and takes off 0, and a negative rest shows as 0.
    int before = game.GetLevel() > 1 ? tables().getNextExpValue(game.GetLevel() - 1) : 0;
    _putStrShadow(gauge, center, whole(gauge->height() / 2 + 1),
                  formatted("%d/%d", std::max(game.GetExp() - before, 0), game.GetNextInternalExp()),
                  valueStyle.sized(18));
}

}  // namespace

void doActViewMyInfo(const CGlobalData& game) {
    addPlistCache("UI_MyInfo.plist");
    auto popup = WarLayer::CClearTicketRewardPopupLayer::create(0);
    Node* container = popup->getContainer();
    container->setContentSize({container->width() - 100, container->height()});

    Sprite* title = popup->getTitleImage();
    title->setPosition(title->position() + Vec2{0, 13});
    title->setFrame(GetPicture("00_MyInfo_maintext.png"));
    // The strip is a child of the title, and z -1 puts it behind the title's own picture.
    drawPanel(title, "00_MyInfo_maintext_bg.png", panelMiddle, {760, 71}, placeOn(title, center, center), -1);
    drawFlag(title, game.civil, game.age);

    Node* board = drawBoard(title);
    const CGuildData* guild = game.GetPlayerGuildData();
    drawValue(drawRow(board, 0, "MyInfo_title_Nick.png"), game.nickname);
    drawValue(drawRow(board, 1, "MyInfo_title_Civil.png"),
              formatted("%s %d%s", getCivilString(game.civil), game.age, localizable("myinfo_text_01")));
    drawValue(drawRow(board, 2, "MyInfo_title_Level.png"), std::to_string(game.GetLevel()));
    drawExperience(drawRow(board, 3, "MyInfo_title_exp.png"), game);
    // The guild is null for a player without one; the row then shows a fixed text.
    drawValue(drawRow(board, 4, "MyInfo_title_Guild.png"), guild ? guild->name : localizable("CGameUtil_009"));
    popup->show();
}
