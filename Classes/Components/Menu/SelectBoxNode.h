#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Menu.h"

#include <map>

/// A choice that drops down: a button shows the picture of what is chosen, and opens the list of all options.
class SelectBoxNode : public Layer {
public:
    /// Pictures by key, listed in the keys' order.
    using Options = std::map<int, std::string>;
    /// For sort orders, which come in pairs: every second one points the other way.
    enum class Arrows { No, Yes };
    static constexpr int noKey = -1;

    /// Scripts press the button by the name, and an option by the name with its key: "SortButton_3".
    static RefPtr<SelectBoxNode> createWithButtonList(const Options& options, int selectedKey, Arrows arrows,
                                                      std::string_view name);
    bool initWithButtonList(const Options& options, int selectedKey, Arrows arrows, std::string_view name);

    /// Another option has been picked. It may remove the box.
    Callback<void(int key)> changeCallback;

    /// A list without options stays closed. A touch anywhere else closes an open one, and goes on to whatever is there.
    void showListBox();
    void hideListBox();

    void setThumbnailButtonEnabled(bool enabled) { thumbnail_->setEnabled(enabled); }
    void setEnabledButtons(bool enabled);

    void onExit() override;
    bool onTouchBegan(Touch& touch) override;

private:
    void drawThumbnail(std::string_view name);
    void drawListBox(const Options& options, int selectedKey);
    RefPtr<MenuItemSprite> optionButton(int key, const std::string& picture);
    Node* drawOptionPicture(Node* button, std::string_view picture) const;
    void drawArrow(Node* button, int number) const;

    bool hideOnTouchOutside(const Touch& touch);
    void didTouchThumbnailButton();
    void didTouchOption(MenuItemSprite* button, int key, std::string_view picture);
    void select(MenuItemSprite* button, std::string_view picture);

    Arrows arrows_ = Arrows::No;
    RefPtr<MenuItemSprite> thumbnail_;
    RefPtr<Node> thumbnailPicture_;
    RefPtr<Node> listBox_;
    std::vector<RefPtr<MenuItemSprite>> options_;
    RefPtr<MenuItemSprite> selected_;
    RefPtr<TouchListener> outsideTouches_;  // while the list is open
};
