#pragma once

#include "engine/scene/Layer.h"

class CHeroFormationInfo;

namespace FormationLayer {

/// How the defending hero behaves: the plunder time, the wall, and where he stands. It changes the record in place.
class CHeroFormationLayer : public Layer {
public:
    static RefPtr<CHeroFormationLayer> create(CHeroFormationInfo* formation);
    CHeroFormationLayer();
    ~CHeroFormationLayer() override;
    bool init(CHeroFormationInfo* formation);

    void onEnter() override;
    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onTouchEnded(Touch& touch) override { onTouchMoved(touch); }

private:
    /// A number with a gauge, which is named as its bounds are in the table.
    struct Setting;
    static const Setting settings[2];

    void bindStepButton(const Setting& setting, std::string_view sign, int step);
    void bindModeButton(std::string_view name, int mode);
    void change(const Setting& setting, int value);
    Rect gaugeOf(const Setting& setting) const;
    const Setting* settingUnder(const Touch& touch) const;
    void updateViewState();
    void updateButtonState(std::string_view name, bool isChosen);

    RefPtr<CHeroFormationInfo> formationInfo_;
    RefPtr<Node> rootNode_;
};

}  // namespace FormationLayer
