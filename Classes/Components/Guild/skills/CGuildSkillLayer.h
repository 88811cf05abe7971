#pragma once

#include "engine/scene/Layer.h"

class Label;

namespace GuildLayer {

class CGuildSkillWidget;

/// The skills' tab of the guild's home. A bought level tells its bonus; an officer can buy the next one.
class CGuildSkillLayer : public Layer {
public:
    static RefPtr<CGuildSkillLayer> create();
    CGuildSkillLayer();
    ~CGuildSkillLayer() override;

    void updateState();
    void onEnter() override;

private:
    void drawRows();
    void drawTooltip();
    void didReceiveSkillWidgetEvent(int skillType, int level, Vec2 place);
    void showTooltip(std::string_view text, Vec2 place);
    void didTouchCashButton(int skillType);
    void didTouchScoreButton(int skillType);

    RefPtr<Node> root_;
    std::vector<RefPtr<CGuildSkillWidget>> rows_;
    RefPtr<Node> tooltip_;
    RefPtr<Label> tooltipLabel_;
};

}  // namespace GuildLayer
