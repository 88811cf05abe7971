#pragma once

#include "engine/base/Ref.h"

#include <string_view>

class Layer;

/// The device's busy indicator and download bar. Every request shows the indicator and hides it again; the last one to
/// hide closes it, a moment later. A phone takes its time to draw it, so until it is closed, the game itself keeps off
/// new touches.
class CPlatform : public Ref {
public:
    static CPlatform* getInstance();

    void viewIndicate(std::string_view text = "");
    void hideIndicate();
    /// However many have shown it.
    void hideForAll();
    /// Forgets all requests that have shown it; `hideIndicate` then closes it.
    void removeAllreferenceCount() { requests_ = 0; }
    int referenceCount() const { return requests_; }
    /// Until it is really closed.
    bool isShowing() const { return shield_; }

    void viewDownloadBar();
    void progressDownloadBar(int percent, std::string_view text);
    void removeDownloadBar();

private:
    void raiseShield();
    void dropShield();

    int requests_ = 0;
    WeakPtr<Layer> shield_;
};
