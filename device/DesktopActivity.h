#pragma once

#include "device/Activity.h"
#include "engine/base/Ref.h"

#include <string>

class BusyIndicator;
class DownloadBar;

/// A device without a store, for playing on a desktop: it has an id, free space, a clipboard, an account that signs in
/// at once, and draws the busy indicator and the download bar itself. Everything else it lacks.
class DesktopActivity : public Activity {
public:
    DesktopActivity();
    ~DesktopActivity() override;

    Value call(std::string_view method, Arguments arguments, Value::Kind result) override;
    void sendMessage(std::string_view, std::string_view) override {}
    void setBusyText(std::string_view text) override { busyText_ = text; }

private:
    std::string busyText_;
    bool signedIn_ = false;
    WeakPtr<BusyIndicator> busyIndicator_;
    WeakPtr<DownloadBar> downloadBar_;
};
