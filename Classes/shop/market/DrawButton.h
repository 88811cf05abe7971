#pragma once

#include "engine/ui/Menu.h"

#include <optional>

/// The button of one draw. It follows the clock: free, at a sale, at its full price, or waiting.
class DrawButton : public Node {
public:
    DrawButton(int kind, MenuItem::Function pressed) : kind_(kind), pressed_(std::move(pressed)) {}
    /// In every frame. It draws only what has changed.
    void refresh();

private:
    enum class Look { Free, Sale, FullPrice, Waiting, UsedUp };

    Look presentLook() const;
    void drawFace(Look look);
    void drawTime(int seconds);

    const int kind_;
    const MenuItem::Function pressed_;
    WeakPtr<MenuItemSprite> button_;
    std::optional<Look> look_;
    int seconds_ = 0;
};
