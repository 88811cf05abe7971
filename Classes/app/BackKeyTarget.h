#pragma once

/// For a screen that the village's back key finds by its name, and that is no `Popup`. Pop-ups hear the key through
/// `didTouchCancelButton`.
class BackKeyTarget {
public:
    virtual void didPressBackKey() = 0;

protected:
    ~BackKeyTarget() = default;
};
