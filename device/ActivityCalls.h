#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Everything that the game asks of the activity around it, on the engine thread. What the activity can't do answers
/// false, 0 or "". Functions that start something are answered later, through ActivityReports.h.

// ---- Sign-in channels

void kakao_login();
void kakao_logout();
bool checkKakaoOpen();
void kakao_unlink();

/// `notSilently` is 1 when the player has to be asked, 0 when a remembered account may be taken.
void cc_login(int32_t notSilently);
void cc_logout();
bool check_cc_login();
/// Quits the game through the channel's own dialog.
void cc_exit();

void googlePlay_signIn();
void googlePlay_signOut();
bool checkGooglePlaySignIn();

void facebook_login();
void facebook_logout();
bool checkFacebookLogin();

/// The account that is signed in, whatever the channel.
std::string getSnsID();

// Two channels that this edition doesn't offer.
bool check_uc_login();
bool check_360_login();
void sdk360_logout();

// ---- The publisher

void dasquin_login(int32_t notSilently);
void dasquin_logout();
bool check_dasquin_login();
/// What the server checks a sign-in with: a code, a time and a check value.
std::string dasquin_GetPNCode();
std::string dasquin_GetTime();
std::string dasquin_GetCK();
std::string dasquin_GetPassport();
void dasquin_HideFloatButton();
void dasquin_Apply(std::string_view accountId, std::string_view serverCode);
void dasquin_RoleLogin(std::string_view accountId, std::string_view nickname, std::string_view level,
                       std::string_view serverCode);
void dasquin_AddTutorialCompletion(std::string_view accountId, std::string_view serverCode);
void dasquin_SetLevelUp(int32_t level);
void dasquin_StartPurchase(std::string_view key, std::string_view product, std::string_view level,
                           std::string_view serverCode);

// ---- Store

void IAP_On();
/// 0 Google Play, 1 Apple, 2 ONE store, 3 the "cc" store.
int32_t getIapType();
void iap_buy(std::string_view key, std::string_view product);
/// Takes a delivered purchase off the store's list.
void iap_consume(std::string_view product);

// ---- Analytics and marketing

void ga_sendView(std::string_view screen);
void ga_sendEvent(std::string_view category, std::string_view action, std::string_view label);
void adbrix_setUserID(std::string_view user, std::string_view language);
void adbrix_cohort(std::string_view cohort, std::string_view value);
void adbrix_purchase(std::string_view order, std::string_view product, std::string_view price);
void adbrix_pushOn();
void adbrix_pushOff();
void adbrix_showPopup();
void adbrix_end();
void GP_showAchievements();
void GP_unLockAchievement_count(int32_t achievement);

// ---- Busy indicator and download bar

void openIndicate(std::string_view text);
void closeIndicate();
void showDownloadBar();
void hideDownloadBar();
/// -1 says that the download has failed.
void updateDownloadBar(std::string_view text, int32_t percent);

// ---- Device

/// Which channel the app was packaged for.
int32_t getAppPackageType();
/// True when the player lets the app use its storage.
bool getPermissionOK();
void setSplashVol(int32_t volume);
/// In megabytes.
int64_t getFreeSpace();
std::string getUUID();
bool checkNewDevicePushID();
std::string getDevicePushID();
std::string getClipBoard();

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
