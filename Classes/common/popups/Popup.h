#pragma once

#include "Classes/common/drawing/BorrowedSheets.h"
#include "engine/draw/Shapes.h"

enum class BackCode : int;

/// What every pop-up is: a darkened screen that takes every touch, and one way to close. It is open from the moment it
/// is shown.
///
/// There are two families. `Utility::CPopupLayer` shows a layout file, `SPopupLayer` draws its frame in code.
class Popup : public ColorLayer {
public:
    static constexpr uint8_t usualDim = 150;

    /// On this node, where the back key closes it. One that the key must leave open has no code. The z is its tag as
    /// well.
    void show(Node* parent, int z, BackCode code);
    /// Takes it off the screen and off the back key's list. Closing twice is closing once. A pop-up may close itself or
    /// be closed from inside any of its callbacks.
    void close();
    bool isClosed() const { return closed_; }

    /// The player doesn't want it: what its cancel button does, and the back key.
    virtual void didTouchCancelButton() { close(); }
    /// False lets touches through to what lies below.
    void setTouchEnable(bool enabled) { setTouchEnabled(enabled); }

    void onEnter() override;
    void cleanup() override;

protected:
    bool initWithDim(uint8_t opacity);
    /// Until it leaves the screen.
    void loadSheets(std::initializer_list<std::string_view> sheets) { sheets_.load(sheets); }
    /// Once, just before it leaves the screen. Overrides call the base.
    virtual void closing() {}

private:
    bool closed_ = false;
    BorrowedSheets sheets_;
};
