package org.kelmor.game;

import java.io.File;
import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;

/**
 * The least that the game needs of an activity, to bring a player to his village and to sell him something there. The
 * sign-in and the store are pretended. An app's own activity extends SDLActivity, which loads the libraries.
 */
public class GameActivity {
    private static final GameActivity activity = new GameActivity();

    static {
        System.loadLibrary("game");
    }

    static Object getJavaActivity() {
        return activity;
    }

    // ---- To the village

    private volatile boolean signedIn;

    boolean getPermissionOK() {
        return true;  // an app may always write into its own folder
    }

    long freeMemory() {
        return getFilesDir().getUsableSpace() >> 20;
    }

    boolean check_dasquin_login() {
        return signedIn;
    }

    String getSnsID() {
        return signedIn ? "player-1" : "";
    }

    void dasquin_login(int notSilently) {
        signedIn = true;
        afterLogin();
    }

    native void afterLogin();

    // ---- The store, which sells nothing again before it was delivered

    private final Set<String> undelivered = ConcurrentHashMap.newKeySet();

    void IAP_On() {
        initIapPrice();
        for (int i = 0; i <= 24; ++i)
            if (i != 11 && i != 12) setIapPrice("qdrv_gold_" + i, "$" + (i + 1));
    }

    void dasquin_StartPurchase(String key, String product, String level, String serverCode) {
        if (undelivered.add(product))
            reqIapAuth(key, "receipt", "signature", product, "order-" + key);
        else
            payProduct(0);
    }

    void iap_consume(String product) {
        undelivered.remove(product);
    }

    native void initIapPrice();
    native void setIapPrice(String product, String price);
    native void reqIapAuth(String key, String receipt, String signature, String product, String order);
    native void payProduct(int step);

    // ---- Only without SDL's activity

    /** Android's activities have it already: the app's own folder. */
    private File getFilesDir() {
        return new File(".");
    }

    native boolean runGame(String dataFolder, String[] resourceFolders);
}
