/*
 * Turns the game's plain function calls into calls of activity methods by name. Each named
 * function passes its arguments to the callJNI function whose name spells their types, and that
 * one asks Activity::current() for an answer of the matching kind. The activity is looked up anew
 * each time, so a replacement takes effect with the next call. Nothing is kept here. A method's
 * name is only text: a slip in it still compiles, and the answer is then an empty value.
 */
#include "device/ActivityCalls.h"

#include "device/Activity.h"

using Kind = Value::Kind;

// ---- Signing in

void dasquin_login(int32_t notSilently) { callJNI_Void_Int_Method("dasquin_login", notSilently); }
void dasquin_logout() { callJNI_Void_Void_Method("dasquin_logout"); }
// Without such a method on the activity this reads as false, so the player counts as not signed
// in.
bool check_dasquin_login() { return callJNI_Bool_Void_Method("check_dasquin_login"); }
std::string getSnsID() { return callJNI_String_Void_Method("getSnsID"); }
std::string dasquin_GetPNCode() { return callJNI_String_Void_Method("dasquin_GetPNCode"); }
std::string dasquin_GetTime() { return callJNI_String_Void_Method("dasquin_GetTime"); }
std::string dasquin_GetCK() { return callJNI_String_Void_Method("dasquin_GetCK"); }

// ---- Store

void IAP_On() { callJNI_Void_Void_Method("IAP_On"); }
// Four texts in a row: the compiler won't notice two that have changed places, so callers have to
// keep this order. The level travels as text here.
void dasquin_StartPurchase(std::string_view key, std::string_view product, std::string_view level,
                           std::string_view serverCode) {
    callJNI_Void_String_String_String_String_Method("dasquin_StartPurchase", key, product, level, serverCode);
}
void iap_consume(std::string_view product) { callJNI_Void_String_Method("iap_consume", product); }
int32_t getIapType() { return callJNI_Int_Void_Method("getIapType"); }

// ---- Busy indicator and download bar

void openIndicate(std::string_view text) {
    // The text has to be set first, since it applies to the next opening. The call itself carries
    // none, which is why the text takes a way of its own.
    Activity::current().setBusyText(text);
    callJNI_Void_Void_Method("openIndicate");
}
void closeIndicate() { callJNI_Void_Void_Method("closeIndicate"); }
void showDownloadBar() { callJNI_Void_Void_Method("showDownloadBar"); }
void hideDownloadBar() { callJNI_Void_Void_Method("hideDownloadBar"); }
// The percentage goes through as it is; nothing here keeps it between 0 and 100.
void updateDownloadBar(std::string_view text, int32_t percent) {
    callJNI_Void_String_Int_Method("updateDownloadBar", text, percent);
}

// ---- Device

bool getPermissionOK() { return callJNI_Bool_Void_Method("getPermissionOK"); }
// The method has another name than the function. The answer is asked for in 64 bits, as 32 would
// end at 2,147,483,647.
int64_t getFreeSpace() { return callJNI_Long_Void_Method("freeMemory"); }
int32_t getAppPackageType() { return callJNI_Int_Void_Method("getAppPackageType"); }
std::string getUUID() { return callJNI_String_Void_Method("getUUID"); }
std::string getDevicePushID() { return callJNI_String_Void_Method("getDevicePushID"); }
std::string getClipBoard() { return callJNI_String_Void_Method("getClipBoard"); }

// ---- What the publisher hears of his players

void dasquin_Apply(std::string_view accountId, std::string_view serverCode) {
    callJNI_Void_String_String_Method("dasquin_Apply", accountId, serverCode);
}
// Nickname and level stand between the account and the server code, unlike in dasquin_Apply(),
// which has just those two.
void dasquin_RoleLogin(std::string_view accountId, std::string_view nickname, std::string_view level,
                       std::string_view serverCode) {
    callJNI_Void_String_String_String_String_Method("dasquin_RoleLogin", accountId, nickname, level, serverCode);
}
void dasquin_AddTutorialCompletion(std::string_view accountId, std::string_view serverCode) {
    callJNI_Void_String_String_Method("dasquin_AddTutorialCompletion", accountId, serverCode);
}
// A number here, but a text in dasquin_RoleLogin(): the kind is part of what the method is called
// with.
void dasquin_SetLevelUp(int32_t level) { callJNI_Void_Int_Method("dasquin_SetLevelUp", level); }
std::string dasquin_GetPassport() { return callJNI_String_Void_Method("dasquin_GetPassport"); }
void dasquin_HideFloatButton() { callJNI_Void_Void_Method("dasquin_HideFloatButton"); }

// ---- Analytics and marketing

void ga_sendView(std::string_view screen) { callJNI_Void_String_Method("sendView", screen); }
// The method is plain "sendEvent", without the prefix of the function. The same goes for
// "sendView" above.
void ga_sendEvent(std::string_view category, std::string_view action, std::string_view label) {
    callJNI_Void_String_String_String_Method("sendEvent", category, action, label);
}
void adbrix_setUserID(std::string_view user, std::string_view language) {
    callJNI_Void_String_String_Method("adbrix_setUserID", user, language);
}
void adbrix_cohort(std::string_view cohort, std::string_view value) {
    callJNI_Void_String_String_Method("adbrix_cohort", cohort, value);
}
// The price is a text and is handed on unchanged, so its form is up to the caller.
void adbrix_purchase(std::string_view order, std::string_view product, std::string_view price) {
    callJNI_Void_String_String_String_Method("adbrix_purchase", order, product, price);
}
void adbrix_pushOn() { callJNI_Void_Void_Method("adbrix_pushOn"); }
void adbrix_pushOff() { callJNI_Void_Void_Method("adbrix_pushOff"); }
void adbrix_showPopup() { callJNI_Void_Void_Method("adbrix_showPopup"); }
void adbrix_end() { callJNI_Void_Void_Method("adbrix_end"); }
// Called without the prefix, like the one below.
void GP_showAchievements() { callJNI_Void_Void_Method("showAchievements"); }
void GP_unLockAchievement_count(int32_t achievement) {
    callJNI_Void_Int_Method("unLockAchievement_count", achievement);
}

// ---- Other editions

void kakao_login() { callJNI_Void_Void_Method("kakao_login"); }
void kakao_logout() { callJNI_Void_Void_Method("kakao_logout"); }
bool checkKakaoOpen() { return callJNI_Bool_Void_Method("checkKakaoOpen"); }
void kakao_unlink() { callJNI_Void_Void_Method("kakao_unlink"); }
// The flag is an int32_t, not a bool, because it goes out as a whole number, as in
// dasquin_login().
void cc_login(int32_t notSilently) { callJNI_Void_Int_Method("cc_login", notSilently); }
void cc_logout() { callJNI_Void_Void_Method("cc_logout"); }
bool check_cc_login() { return callJNI_Bool_Void_Method("check_cc_login"); }
void cc_exit() { callJNI_Void_Void_Method("cc_exit"); }
void googlePlay_signIn() { callJNI_Void_Void_Method("googlePlay_signIn"); }
void googlePlay_signOut() { callJNI_Void_Void_Method("googlePlay_signOut"); }
bool checkGooglePlaySignIn() { return callJNI_Bool_Void_Method("checkGooglePlaySignIn"); }
// The three methods behind these functions are spelled in one word, "facebookLogin",
// "facebookLogout" and "checkFacebookLogin". A search for the function's name won't find them.
void facebook_login() { callJNI_Void_Void_Method("facebookLogin"); }
void facebook_logout() { callJNI_Void_Void_Method("facebookLogout"); }
bool checkFacebookLogin() { return callJNI_Bool_Void_Method("checkFacebookLogin"); }
// This and the next two never reach the activity: the checks answer false whatever is installed,
// and the logout does nothing.
bool check_uc_login() { return false; }
bool check_360_login() { return false; }
void sdk360_logout() {}
void iap_buy(std::string_view key, std::string_view product) {
    callJNI_Void_String_String_Method("iap_buy", key, product);
}
void setSplashVol(int32_t volume) { callJNI_Void_Int_Method("setSplashVol", volume); }
bool checkNewDevicePushID() { return callJNI_Bool_Void_Method("checkNewDevicePushID"); }

// ---- Any other method

void callJNI_Void_Void_Method(std::string_view method) { Activity::current().call(method, {}, Kind::None); }
// The kind asked for and the conversion behind it have to match in each of these functions: Bool
// with toBool(), Int with toInt(), and so on. An empty answer converts to false, 0 or "".
bool callJNI_Bool_Void_Method(std::string_view method) {
    return Activity::current().call(method, {}, Kind::Bool).toBool();
}
int32_t callJNI_Int_Void_Method(std::string_view method) {
    return Activity::current().call(method, {}, Kind::Int).toInt();
}
// Int64 rather than Int, or large numbers would be cut on the way.
int64_t callJNI_Long_Void_Method(std::string_view method) {
    return Activity::current().call(method, {}, Kind::Int64).toInt64();
}
// Returns a text of its own, so the caller may keep it after the activity has been replaced.
std::string callJNI_String_Void_Method(std::string_view method) {
    return Activity::current().call(method, {}, Kind::Text).toText();
}
// The braces make a list of Values that lives only until the call returns. Whoever implements
// call() must copy what it wants to keep.
void callJNI_Void_Int_Method(std::string_view method, int32_t number) {
    Activity::current().call(method, {number}, Kind::None);
}
void callJNI_Void_String_Method(std::string_view method, std::string_view text) {
    Activity::current().call(method, {text}, Kind::None);
}
// The order in the braces is the order in which the method gets its arguments: first the text,
// then the number.
void callJNI_Void_String_Int_Method(std::string_view method, std::string_view text, int32_t number) {
    Activity::current().call(method, {text, number}, Kind::None);
}
void callJNI_Void_String_String_Method(std::string_view method, std::string_view a, std::string_view b) {
    Activity::current().call(method, {a, b}, Kind::None);
}
void callJNI_Void_String_String_String_Method(std::string_view method, std::string_view a, std::string_view b,
                                              std::string_view c) {
    Activity::current().call(method, {a, b, c}, Kind::None);
}
// The longest form. For another mix of types, add a function that fills the list in the same way;
// call() itself takes any number of arguments.
void callJNI_Void_String_String_String_String_Method(std::string_view method, std::string_view a, std::string_view b,
                                                     std::string_view c, std::string_view d) {
    Activity::current().call(method, {a, b, c, d}, Kind::None);
}
