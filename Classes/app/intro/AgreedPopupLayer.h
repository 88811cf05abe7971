#pragma once

#include "Classes/common/popups/BrownAlertPopupLayer.h"

#include <array>
#include <string_view>

class MenuItemToggle;
class Sprite;

/// One text to agree to, with its box to tick.
class AgreedContentNode : public Node {
public:
    /// Without a readable file it is empty, and can't be agreed to.
    static RefPtr<AgreedContentNode> createWithXMLFileName(std::string_view file);
    AgreedContentNode();
    ~AgreedContentNode() override;

    bool isAgreed() const;
    /// Ticked for good.
    void lockAgreed();
    Callback<void()> agreeChanged;

private:
    bool initWithXMLFileName(std::string_view file);
    void drawTexts(std::string_view title, std::string_view text);
    void drawCheckBox();
    void setAgreedTextEnabled(bool enabled);

    RefPtr<Sprite> agreePicture_;
    RefPtr<MenuItemToggle> checkBox_;
};

/// The terms of use and those for personal information, side by side. There is no way around them but to agree.
class AgreedPopupLayer : public BrownAlertPopupLayer {
public:
    enum class ViewType : int { Agree = 0, Read = 1 };

    static RefPtr<AgreedPopupLayer> createWithViewType(ViewType type);
    AgreedPopupLayer();
    ~AgreedPopupLayer() override;

    Callback<void()> confirmed;

private:
    bool initWithViewType(ViewType type);
    void drawConfirmButton();
    void setConfirmButtonEnabled(bool enabled);
    void didConfirm();

    std::array<RefPtr<AgreedContentNode>, 2> contents_;
    RefPtr<MenuItemSprite> confirmButton_;
};
