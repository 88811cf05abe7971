#pragma once

#include "engine/scene/Node.h"

class Button;
class Sprite;
class TextWidget;

namespace GuildLayer {

/// One skill as a row of its levels. Scripts press them by type and level: "Skill2Level3".
class CGuildSkillWidget : public Node {
public:
    /// From the skill's entry of the table.
    explicit CGuildSkillWidget(const Value& skill);
    ~CGuildSkillWidget() override;

    /// With the place of the level's button on the screen.
    Callback<void(int skillType, int level, Vec2 place)> eventCallback;

    int skillType() const { return skillType_; }
    int getMaxSkillLevel() const { return static_cast<int>(levels_.size()); }
    void updateState();

private:
    struct Level {
        RefPtr<Button> button;
        RefPtr<Sprite> sign;
        RefPtr<TextWidget> value;
    };
    void addLevel(Node* pattern, int percent);
    void didTouchSkillButton(int level);

    int skillType_;
    std::vector<Level> levels_;
};

}  // namespace GuildLayer
