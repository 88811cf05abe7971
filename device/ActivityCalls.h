#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Everything that the game asks of the activity around it, on the engine thread. The activity has a method for each,
/// of the same name unless one is given here, with `String`, `int`, `long` and `boolean` in Java. What it lacks answers
/// false, 0 or "". Functions that start something are answered later, through ActivityReports.h.

// ---- Signing in: all players of this edition come through the publisher's channel, whatever account lies behind it

/// Is answered by `afterLogin` or `loginFailed`. `notSilently` is 1 when the player has signed out and has to be asked,
/// 0 when a remembered account may be taken.
void dasquin_login(int32_t notSilently);
/// Is answered by `afterLogout`.
void dasquin_logout();
/// True means that `getSnsID` names the player. Without a name the game shows an error, and ends.
bool check_dasquin_login();
/// The account that is signed in: 5 to 63 characters. The game keeps it until the next `afterLogin`, so another account
/// than before has to come through `dasquin_login`.
std::string getSnsID();
/// What the game server checks the sign-in with: a code, a time and a check value, of up to 31, 31 and 127 characters.
std::string dasquin_GetPNCode();
std::string dasquin_GetTime();
std::string dasquin_GetCK();

// ---- Store

/// Asks for the prices, each time the title comes up: see `initIapPrice`.
void IAP_On();
/// Begins every purchase. The player sees the busy indicator until it is answered: see `reqIapAuth`. `key` is the game
/// server's number for it; the level and the server's code are for the publisher.
void dasquin_StartPurchase(std::string_view key, std::string_view product, std::string_view level,
                           std::string_view serverCode);
/// The game server has delivered the signed-in player's receipt for this product. Only now may the store close that
/// purchase, and sell the product again; a newer one that was never reported stays open. This comes once for each
/// purchase in a run: when the store can't close it then, the activity tries again by itself. Until it is closed, each
/// run reports it as soon as its account is signed in.
void iap_consume(std::string_view product);
/// Whose receipts these are: 0 Google Play, 1 Apple, 2 ONE store, 3 the "cc" store.
int32_t getIapType();

// ---- Busy indicator and download bar: views in the activity's own window. A dialog would take that window's focus.
// Without it SDL doesn't wake the game when the player comes back, from his bank for instance, and so it would stay.

/// Either may come twice in a row. In between the game takes no touches. The method has no text.
void openIndicate(std::string_view text);
void closeIndicate();
void showDownloadBar();
void hideDownloadBar();
/// -1 says that the download has failed.
void updateDownloadBar(std::string_view text, int32_t percent);

// ---- Device

/// Whether the game may keep its files on the device, as an app always may in its own folder.
bool getPermissionOK();
/// `freeMemory`: how many megabytes are free where the game keeps its files.
int64_t getFreeSpace();
/// 0 when all resources come from the content server, any other number when the app brings the first ones along.
int32_t getAppPackageType();
/// The device's own id, which stays the same. The game server gets it with each login, and the content server's list of
/// those who may play during maintenance names it.
std::string getUUID();
/// Where the game server sends its pushes. It gets none with a hyphen, as many phones' ids have: such an app gives the
/// id another form, which its server knows.
std::string getDevicePushID();
/// For the number of a coupon.
std::string getClipBoard();

// ---- What the publisher hears of his players

void dasquin_Apply(std::string_view accountId, std::string_view serverCode);  // a new one
void dasquin_RoleLogin(std::string_view accountId, std::string_view nickname, std::string_view level,
                       std::string_view serverCode);
void dasquin_AddTutorialCompletion(std::string_view accountId, std::string_view serverCode);
void dasquin_SetLevelUp(int32_t level);
/// Names the player to the publisher's event page.
std::string dasquin_GetPassport();
/// Before the game ends.
void dasquin_HideFloatButton();

// ---- Analytics and marketing

void ga_sendView(std::string_view screen);                                                      // `sendView`
void ga_sendEvent(std::string_view category, std::string_view action, std::string_view label);  // `sendEvent`
void adbrix_setUserID(std::string_view user, std::string_view language);
void adbrix_cohort(std::string_view cohort, std::string_view value);
void adbrix_purchase(std::string_view order, std::string_view product, std::string_view price);
/// Whether the player wants its pushes.
void adbrix_pushOn();
void adbrix_pushOff();
/// What there is to tell when he comes to his village; see `setPopupAction`.
void adbrix_showPopup();
/// Before the game ends.
void adbrix_end();
void GP_showAchievements();                            // `showAchievements`
void GP_unLockAchievement_count(int32_t achievement);  // `unLockAchievement_count`

// ---- Other editions: their channels and their store. An activity for this one has none of these.

void kakao_login();
void kakao_logout();
bool checkKakaoOpen();
void kakao_unlink();
void cc_login(int32_t notSilently);
void cc_logout();
bool check_cc_login();
/// Quits the game through the channel's own dialog.
void cc_exit();
void googlePlay_signIn();
void googlePlay_signOut();
bool checkGooglePlaySignIn();
void facebook_login();   // `facebookLogin`
void facebook_logout();  // `facebookLogout`
bool checkFacebookLogin();
bool check_uc_login();
bool check_360_login();
void sdk360_logout();
void iap_buy(std::string_view key, std::string_view product);
void setSplashVol(int32_t volume);
bool checkNewDevicePushID();

// ---- Any other method, by its name: the function's own name says what the method answers and takes

void callJNI_Void_Void_Method(std::string_view method);
bool callJNI_Bool_Void_Method(std::string_view method);
int32_t callJNI_Int_Void_Method(std::string_view method);
int64_t callJNI_Long_Void_Method(std::string_view method);
std::string callJNI_String_Void_Method(std::string_view method);
void callJNI_Void_Int_Method(std::string_view method, int32_t number);
void callJNI_Void_String_Method(std::string_view method, std::string_view text);
void callJNI_Void_String_Int_Method(std::string_view method, std::string_view text, int32_t number);
void callJNI_Void_String_String_Method(std::string_view method, std::string_view a, std::string_view b);
void callJNI_Void_String_String_String_Method(std::string_view method, std::string_view a, std::string_view b,
                                              std::string_view c);
void callJNI_Void_String_String_String_String_Method(std::string_view method, std::string_view a, std::string_view b,
                                                     std::string_view c, std::string_view d);
