/*
 * Plays the part of the activity on a desktop: each call is looked up by its name in one table,
 * and a name that isn't there answers an empty value. Sign-ins, prices and the plain store's
 * purchases are reported through `Director::runLater`, so the game hears of them only after its
 * call has returned. The account state and the two views belong to the object, while the payment
 * listener is shared by the whole program. `IAP_On` may bring a `ReceiptStore`, which from then on
 * takes the purchases over from `sell`.
 */
#include "device/DesktopActivity.h"

#include "device/ActivityReports.h"
#include "device/DeviceViews.h"
#include "device/ReceiptStore.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/services/Files.h"
#include "engine/services/Platform.h"
#include "engine/services/Settings.h"

#include <random>
#include <unordered_map>

namespace {

constexpr int indicatorZ = 100;
constexpr int downloadBarZ = 50;
// The lower bound that `getSnsID` promises. A stored text shorter than this is replaced by a new
// id.
constexpr size_t shortestAccount = 5;

/// A text of the device's own that stays the same from its first use on. The game's random numbers are left alone:
/// their order matters.
std::string storedId(std::string_view key, size_t shortest) {
    std::string id = Settings::getText(key);
    if (id.size() >= shortest) return id;
    std::random_device random;
    // Four numbers of eight hex digits each make 32 characters, which also fits the 63 that an
    // account may have.
    id = formatted("%08x%08x%08x%08x", random(), random(), random(), random());
    Settings::save(key, id);
    return id;
}

/// Shows a view unless it is there already, and answers it.
template <class View>
View* shown(WeakPtr<View>& view, int z) {
    // A second request in a row gets the view that is already there, so two never lie on top of
    // each other.
    if (view) return view;
    auto created = View::create();
    Director::topNode()->addChild(created, z);
    view = created;
    return view;
}

template <class View>
void hide(WeakPtr<View>& view) {
    // The pointer is weak, so it is empty when the view is already gone, and hiding twice does no
    // harm.
    if (view) view->removeFromParent();
    view = nullptr;
}

/// Answers like the activity: at the start of the next frame.
void report(void (ActivityReports::*function)()) {
    // The receiver is looked up when the report runs, not when it is ordered, so it reaches
    // whoever is in use by then.
    Director::runLater(unowned([function] { (ActivityReports::current().*function)(); }));
}

// ---- The store

std::function<void(std::string_view key)> paymentListener;

void reportPrices() {
    Director::runLater([] {
        // Seven bags of cash, then the packages.
        constexpr int dollars[] = {1, 3,  5,  10, 30, 50, 100, 5,  10, 10, 20, 0, 0,
                                   5, 10, 20, 10, 10, 15, 15,  20, 30, 50, 5,  10};
        ActivityReports& game = ActivityReports::current();
        game.initIapPrice();
        // The index is the product's number, and 0 marks a number that isn't sold, as 11 and 12.
        // The amount is one less with 99 cents: 3 at index 1 makes "$2.99" for "qdrv_gold_1".
        for (int product = 0; product < std::ssize(dollars); ++product)
            if (dollars[product] > 0)
                game.setIapPrice(formatted("qdrv_gold_%d", product), formatted("$%d.99", dollars[product] - 1));
    });
}

void reportCancelledPurchase() {
    Director::runLater([] { ActivityReports::current().payProduct(ActivityReports::cancelled); });
}

// The setting is saved before the outcome is chosen, so it is set after a cancelled purchase too.
// The listener hears of the payment at once, the game a frame later. With "forgets" the payment is
// made, but the game gets no report of it.
void sell(std::string_view key) {
    Settings::save("isPurchasingDasQuin", true);
    std::string manner = Deployment::text("pretendStore");
    if (manner == "cancels") return reportCancelledPurchase();
    if (paymentListener) paymentListener(key);
    if (manner != "forgets") report(&ActivityReports::afterDasQuinIAPBuy);
}

}  // namespace

// Defaulted here and not in the header, which only declares the views and the receipt store: their
// types are complete here.
DesktopActivity::DesktopActivity() = default;
DesktopActivity::~DesktopActivity() = default;

// There is one listener for all devices, and a new one replaces the last. An empty function turns
// the notice off.
void DesktopActivity::setPaymentListener(std::function<void(std::string_view key)> listener) {
    paymentListener = std::move(listener);
}

Value DesktopActivity::signIn(SignedIn channel) {
    // Set before the report is ordered, so `check_dasquin_login` is already true when `afterLogin`
    // runs.
    signedIn_ = channel;
    report(channel == SignedIn::Nowhere ? &ActivityReports::afterLogout : &ActivityReports::afterLogin);
    return {};
}

Value DesktopActivity::call(std::string_view method, Arguments arguments, Value::Kind) {
    using Method = Value (*)(DesktopActivity&, const Value* given);
    // Built once and shared by all devices. That is why the functions capture nothing and are
    // handed the device. They read `given` without counting, so a caller has to pass all arguments
    // that ActivityCalls.h declares.
    static const std::unordered_map<std::string_view, Method> methods = {
        {"openIndicate",
         [](DesktopActivity& device, const Value*) {
             // The text is the one that `setBusyText` left last. Opening again puts a changed text
             // into the indicator that is already shown.
             shown(device.busyIndicator_, indicatorZ)->setText(device.busyText_);
             return Value();
         }},
        {"closeIndicate",
         [](DesktopActivity& device, const Value*) {
             hide(device.busyIndicator_);
             return Value();
         }},
        {"showDownloadBar",
         [](DesktopActivity& device, const Value*) {
             shown(device.downloadBar_, downloadBarZ);
             return Value();
         }},
        {"updateDownloadBar",
         [](DesktopActivity& device, const Value* given) {
             // Progress that comes before the bar is shown or after it is hidden is dropped; it
             // doesn't open the bar.
             if (device.downloadBar_) device.downloadBar_->show(given[0].text(), given[1].toInt());
             return Value();
         }},
        {"hideDownloadBar",
         [](DesktopActivity& device, const Value*) {
             hide(device.downloadBar_);
             return Value();
         }},

        {"dasquin_login", [](DesktopActivity& device, const Value*) { return device.signIn(SignedIn::Publisher); }},
        {"dasquin_logout", [](DesktopActivity& device, const Value*) { return device.signIn(SignedIn::Nowhere); }},
        {"check_dasquin_login",
         [](DesktopActivity& device, const Value*) { return Value(device.signedIn_ == SignedIn::Publisher); }},
        {"googlePlay_signIn",
         [](DesktopActivity& device, const Value*) { return device.signIn(SignedIn::GameService); }},
        {"googlePlay_signOut", [](DesktopActivity& device, const Value*) { return device.signIn(SignedIn::Nowhere); }},
        {"checkGooglePlaySignIn",
         [](DesktopActivity& device, const Value*) { return Value(device.signedIn_ == SignedIn::GameService); }},
        {"getSnsID",
         [](DesktopActivity& device, const Value*) {
             if (device.signedIn_ == SignedIn::Nowhere) return Value();
             return Value(storedId("desktop.account", shortestAccount));
         }},

        {"IAP_On",
         [](DesktopActivity& device, const Value*) {
             // The setting matters only until the store exists. It is then kept for the life of
             // the device, with the purchases it holds.
             if (!device.receiptStore_ && Deployment::text("pretendStore") == "moody")
                 device.receiptStore_ = make<ReceiptStore>();
             if (device.receiptStore_) device.receiptStore_->reportOpenPurchases();
             return reportPrices(), Value();
         }},
        {"dasquin_StartPurchase",
         [](DesktopActivity& device, const Value* given) {
             // Before an `IAP_On` has made the receipt store, purchases go to the plain one, which
             // needs only the key.
             if (!device.receiptStore_) return sell(given[0].text()), Value();
             return device.receiptStore_->sell(given[0].text(), given[1].text()), Value();
         }},
        {"iap_consume",
         [](DesktopActivity& device, const Value* given) {
             if (device.receiptStore_) device.receiptStore_->close(given[0].text());
             return Value();
         }},
        {"iap_buy", [](DesktopActivity&, const Value*) { return reportCancelledPurchase(), Value(); }},

        {"getPermissionOK", [](DesktopActivity&, const Value*) { return Value(true); }},
        {"getUUID", [](DesktopActivity&, const Value*) { return Value(storedId("desktop.device", 1)); }},
        {"getClipBoard", [](DesktopActivity&, const Value*) { return Value(Platform::clipboard()); }},
        {"freeMemory",
         [](DesktopActivity&, const Value*) { return Value(Files::freeSpace(Files::writableFolder()) >> 20); }},
    };
    const auto found = methods.find(method);
    return found == methods.end() ? Value() : found->second(*this, arguments.begin());
}
