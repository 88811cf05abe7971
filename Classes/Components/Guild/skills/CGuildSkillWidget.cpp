/*
 * Builds one guild skill as a row of level buttons with icons and percent texts, joined by a line.
 * The constructor lays the row out once from the table entry, and updateState() then dresses it by
 * what the guild has bought, so it has to run before the row shows any state. A press leaves
 * through eventCallback with the skill type, the level and the button's place on the screen; what
 * follows is up to the listener.
 */
#include "Classes/Components/Guild/skills/CGuildSkillWidget.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/skills/GuildSkills.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

namespace {

// The locked entry can leave its colours at their defaults, because updateState() hides the sign
// and the value in that state.
struct LevelLook {
    std::string_view button;
    Color4 text = {};
    Color4 outline = {};
    Color3 sign = {};
};
/// By `SkillLevelState`.
constexpr LevelLook looks[] = {
    {"guidl_skill_bg_open.png", {255, 132, 0}, {87, 49, 6}},
    {"guidl_skill_bg.png", {132, 90, 40}, {54, 34, 11}, inactiveGrey},
    {"guidl_skill_bg_lock.png"},
};

}  // namespace

CGuildSkillWidget::CGuildSkillWidget(const Value& skill) : skillType_(skill["ID"].toInt()) {
    // Its parts only tell where things go.
    RefPtr<Node> pattern = Layouts::load("GuildSkillNode");
    auto placeOf = [&](std::string_view name) { return Layouts::part<Node>(pattern, name)->position(); };
    Vec2 ground = placeOf("BackgroundSprite"), icon = placeOf("SkillSprite"), line = placeOf("LineImageView");
    drawSprite(this, skillPicture("guild_skill_s_bg.png"), {.x = ground.x, .y = ground.y, .z = 1});
    drawSprite(this, skillIcon(skillType_), {.x = icon.x, .y = icon.y, .z = 2});
    // The order of the values is the order of the levels: addLevel() numbers a level by how many
    // are there already.
    for (const Value& percent : skill["Values"].items()) addLevel(pattern, percent.toInt());
    if (levels_.empty()) return;

    // The line spans from the first button to the last: buttons at x 100 and 500 give a width of
    // 400, a single level gives 0.
    const Node *first = levels_.front().button, *last = levels_.back().button;
    Size lineSize{last->position().x - first->position().x, 0};
    drawPanel(this, skillPicture("guild_skill_line.png"), {3, 1, 6, 1}, lineSize, line, 3)->setAnchor(Anchor::left);
    Size button = Layouts::part<Node>(pattern, "SkillButton_01")->contentSize();
    setContentSize({last->position().x + button.width / 2 + 5, button.height});
}

CGuildSkillWidget::~CGuildSkillWidget() = default;

void CGuildSkillWidget::addLevel(Node* pattern, int percent) {
    // The new level isn't in levels_ yet, so the first call gets index 0 and level 1. Adding it to
    // levels_ any earlier would shift both numbers.
    int index = getMaxSkillLevel(), level = index + 1;
    auto button = Button::create();
    button->setPressEffect(false);
    button->setPosition(placeInRow(pattern, "SkillButton", index));
    button->setClickHandler({this, [this, level] { didTouchSkillButton(level); }});
    addChild(button, 4, formatted("Skill%dLevel%d", skillType_, level));

    // Types count from 1 and map to letters: type 2 at level 3 takes "guild_s_b_03.png".
    std::string letter(1, static_cast<char>('a' + skillType_ - 1));
    Vec2 place = placeInRow(pattern, "SkillIconSprite", index);
    Sprite* sign = drawSprite(this, skillPicture(formatted("guild_s_%s_%02d.png", letter, level)),
                              {.x = place.x, .y = place.y, .z = 5});

    auto value = TextWidget::create(formatted("+%d%%", percent), CLocalizable::getInstance()->font(), 20);
    value->setPosition(placeInRow(pattern, "SkillValueText", index));
    addChild(value, 6);
    levels_.push_back({button, sign, value});
}

void CGuildSkillWidget::updateState() {
    int level = 0;
    for (const auto& [button, sign, value] : levels_) {
        SkillLevelState state = stateOfSkillLevel(skillType_, ++level);
        const LevelLook& look = looks[static_cast<int>(state)];
        bool isOpen = state != SkillLevelState::Locked;
        std::string picture = skillPicture(look.button);
        button->setPictures(picture, picture, picture);
        // Bought levels stay touchable as well as the one for sale, so the listener has to tell
        // the two apart.
        button->setTouchable(isOpen);
        sign->setVisible(isOpen);
        sign->setColor(look.sign);
        value->setVisible(isOpen);
        value->label()->setTextColor(look.text);
        value->label()->setOutline(look.outline, 2);
    }
}

void CGuildSkillWidget::didTouchSkillButton(int level) {
    game().PlayEffect(Effect::Button);
    // Levels count from 1 and levels_ from 0. The button's position is local to this row, hence
    // the conversion.
    eventCallback(skillType_, level, toWorld(levels_[level - 1].button->position()));
}

}  // namespace GuildLayer
