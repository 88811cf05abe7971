#pragma once

#include "device/Activity.h"
#include "engine/base/Ref.h"

#include <functional>
#include <string>

class BusyIndicator;
class DownloadBar;
class ReceiptStore;

/// A device for playing on a desktop: it has an id, free space, a clipboard, an account that signs in at once and a
/// store, where nothing costs real money: the publisher's own or a `ReceiptStore`. It draws the busy indicator and the
/// download bar itself. Everything else it lacks.
///
/// The deployment setting "pretendStore" says how purchases go.
class DesktopActivity : public Activity {
public:
    DesktopActivity();
    ~DesktopActivity() override;

    Value call(std::string_view method, Arguments arguments, Value::Kind result) override;
    void sendMessage(std::string_view, std::string_view) override {}
    void setBusyText(std::string_view text) override { busyText_ = text; }

    /// How the store tells the game server that the purchase of a key is paid.
    static void setPaymentListener(std::function<void(std::string_view key)> listener);

private:
    enum class SignedIn { Nowhere, Publisher, GameService };

    Value signIn(SignedIn channel);

    std::string busyText_;
    SignedIn signedIn_ = SignedIn::Nowhere;
    WeakPtr<BusyIndicator> busyIndicator_;
    WeakPtr<DownloadBar> downloadBar_;
    RefPtr<ReceiptStore> receiptStore_;
};
