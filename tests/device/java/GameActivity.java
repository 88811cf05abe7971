package org.kelmor.game;

import java.util.ArrayList;
import java.util.List;

/** Has every method that the game asks for, and all that report to it, and notes how they are called. */
public class GameActivity {
    private static final List<String> calls = new ArrayList<>();
    static GameActivity activity = new GameActivity();

    static {
        System.loadLibrary("game");
    }

    static Object getJavaActivity() {
        return activity;
    }

    private static void note(String method, Object... arguments) {
        StringBuilder line = new StringBuilder(method);
        for (Object argument : arguments) line.append('|').append(argument);
        calls.add(line.toString());
    }

    // ---- For the test itself

    String takeCalls() {
        String all = String.join("\n", calls);
        calls.clear();
        return all;
    }

    int throwUp() {
        throw new IllegalStateException("a secret");
    }

    String answerNull() {
        return null;
    }

    int answerNumber() {
        return -7;
    }

    /** As the publisher's own store begins a purchase: see device/JavaReports.cpp. */
    void beginPurchase() {
        storeSetting("isPurchasingDasQuin", true);
    }

    /** Reports everything there is from a thread that the game doesn't know. */
    void reportAll() throws InterruptedException {
        Thread thread = new Thread(() -> {
            afterLogin();
            loginFailed();
            afterLogout();
            afterDasQuinLogin();
            afterUCLogin();
            note("getKey", getKey());
            initIapPrice();
            setIapPrice("qdrv_gold_0", "₩1,200");
            reqIapAuth("key", "receipt", "signature", "qdrv_gold_0", "order");
            setReceiptData("receipt");
            afterBuy("", "app", null, "transaction");
            payProduct(0);
            afterDasQuinIAPBuy();
            afterUCIAPBuy();
            iapError();
            remainPopup();
            iapFail();
            closeNoticePopup();
            setPopupAction("shop_event");
            permissionAlert();
            startIntro();
            reconnectNetwork(3);
            sendDeviceMessage("성 🏰");
        });
        thread.start();
        thread.join();
    }

    static void requestLeave(String payload) {
        activity = null;
    }

    static void requestReturn(String payload) {
        activity = new GameActivity();
    }

    // ---- What it may report

    native void afterLogin();
    native void loginFailed();
    native void afterLogout();
    native void afterDasQuinLogin();
    native void afterUCLogin();
    native String getKey();
    native void initIapPrice();
    native void setIapPrice(String product, String price);
    native void reqIapAuth(String key, String receipt, String signature, String product, String order);
    native void setReceiptData(String receipt);
    native void afterBuy(String product, String appId, String signData, String transaction);
    native void payProduct(int step);
    native void afterDasQuinIAPBuy();
    native void afterUCIAPBuy();
    native void iapError();
    native void remainPopup();
    native void iapFail();
    native void closeNoticePopup();
    native void setPopupAction(String action);
    native void permissionAlert();
    native void startIntro();
    native void reconnectNetwork(int reason);
    native void sendDeviceMessage(String message);
    native void storeSetting(String key, boolean value);

    // ---- What the game may ask

    void kakao_login() { note("kakao_login"); }
    void kakao_logout() { note("kakao_logout"); }
    boolean checkKakaoOpen() { note("checkKakaoOpen"); return true; }
    void kakao_unlink() { note("kakao_unlink"); }
    void cc_login(int notSilently) { note("cc_login", notSilently); }
    void cc_logout() { note("cc_logout"); }
    boolean check_cc_login() { note("check_cc_login"); return true; }
    void cc_exit() { note("cc_exit"); }
    void googlePlay_signIn() { note("googlePlay_signIn"); }
    void googlePlay_signOut() { note("googlePlay_signOut"); }
    boolean checkGooglePlaySignIn() { note("checkGooglePlaySignIn"); return true; }
    void facebookLogin() { note("facebookLogin"); }
    void facebookLogout() { note("facebookLogout"); }
    boolean checkFacebookLogin() { note("checkFacebookLogin"); return true; }
    String getSnsID() { note("getSnsID"); return "player@🏰"; }

    void dasquin_login(int notSilently) { note("dasquin_login", notSilently); }
    void dasquin_logout() { note("dasquin_logout"); }
    boolean check_dasquin_login() { note("check_dasquin_login"); return true; }
    String dasquin_GetPNCode() { note("dasquin_GetPNCode"); return "code"; }
    String dasquin_GetTime() { note("dasquin_GetTime"); return "time"; }
    String dasquin_GetCK() { note("dasquin_GetCK"); return "check"; }
    String dasquin_GetPassport() { note("dasquin_GetPassport"); return "passport"; }
    void dasquin_HideFloatButton() { note("dasquin_HideFloatButton"); }
    void dasquin_Apply(String a, String b) { note("dasquin_Apply", a, b); }
    void dasquin_RoleLogin(String a, String b, String c, String d) { note("dasquin_RoleLogin", a, b, c, d); }
    void dasquin_AddTutorialCompletion(String a, String b) { note("dasquin_AddTutorialCompletion", a, b); }
    void dasquin_SetLevelUp(int level) { note("dasquin_SetLevelUp", level); }
    void dasquin_StartPurchase(String key, String product, String level, String serverCode) {
        note("dasquin_StartPurchase", key, product, level, serverCode);
    }

    void IAP_On() { note("IAP_On"); }
    int getIapType() { note("getIapType"); return 0; }
    void iap_buy(String key, String product) { note("iap_buy", key, product); }
    void iap_consume(String product) { note("iap_consume", product); }

    void sendView(String screen) { note("sendView", screen); }
    void sendEvent(String a, String b, String c) { note("sendEvent", a, b, c); }
    void adbrix_setUserID(String a, String b) { note("adbrix_setUserID", a, b); }
    void adbrix_cohort(String a, String b) { note("adbrix_cohort", a, b); }
    void adbrix_purchase(String a, String b, String c) { note("adbrix_purchase", a, b, c); }
    void adbrix_pushOn() { note("adbrix_pushOn"); }
    void adbrix_pushOff() { note("adbrix_pushOff"); }
    void adbrix_showPopup() { note("adbrix_showPopup"); }
    void adbrix_end() { note("adbrix_end"); }
    void showAchievements() { note("showAchievements"); }
    void unLockAchievement_count(int achievement) { note("unLockAchievement_count", achievement); }

    void openIndicate() { note("openIndicate"); }
    void closeIndicate() { note("closeIndicate"); }
    void showDownloadBar() { note("showDownloadBar"); }
    void hideDownloadBar() { note("hideDownloadBar"); }
    void updateDownloadBar(String text, int percent) { note("updateDownloadBar", text, percent); }

    int getAppPackageType() { note("getAppPackageType"); return 0; }
    boolean getPermissionOK() { note("getPermissionOK"); return true; }
    void setSplashVol(int volume) { note("setSplashVol", volume); }
    /** The space that is free on the device, in megabytes. */
    long freeMemory() { note("freeMemory"); return 5_000; }
    String getUUID() { note("getUUID"); return "device"; }
    boolean checkNewDevicePushID() { note("checkNewDevicePushID"); return true; }
    String getDevicePushID() { note("getDevicePushID"); return "push"; }
    String getClipBoard() { note("getClipBoard"); return "clip"; }

    static void requestVibrate(String payload) { note("requestVibrate", payload); }
    static void requestAddBannerNotificationList(String list) { note("requestAddBannerNotificationList", list); }
    static void requestRemoveBannerNotificationList(String ids) { note("requestRemoveBannerNotificationList", ids); }
    static void requestRemoveBannerNotification(String id) { note("requestRemoveBannerNotification", id); }
}
