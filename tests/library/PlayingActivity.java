package org.kelmor.game;

import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;

/** An activity that really runs the game, on a thread of its own, and whose player signs in when he is asked to. */
public class PlayingActivity extends GameActivity {
    private static final Set<String> events = ConcurrentHashMap.newKeySet();
    private volatile boolean signedIn = false;

    static {
        activity = new PlayingActivity();
    }

    // ---- For the test itself

    /** As an activity without SDL does it. The first folder is for the game's data, the others hold its resources. */
    static void callRunGame(String folders) {
        String[] parts = folders.split(":", 2);
        new Thread(() -> events.add("returned " + activity.runGame(parts[0], parts[1].split(":")))).start();
    }

    static boolean hasHappened(String event) {
        return events.contains(event);
    }

    // ---- What the game asks

    @Override
    void sendView(String screen) {
        events.add("view " + screen);
    }

    @Override
    void adbrix_showPopup() {
        events.add("notice");
    }

    @Override
    void dasquin_login(int notSilently) {
        new Thread(() -> {
            signedIn = true;
            afterLogin();
            events.add("signed in");
        }).start();
    }

    @Override boolean check_dasquin_login() { return signedIn; }
    @Override String getSnsID() { return signedIn ? "player-of-the-test" : ""; }
    @Override boolean checkKakaoOpen() { return false; }
    @Override boolean check_cc_login() { return false; }
    @Override boolean checkGooglePlaySignIn() { return false; }
    @Override boolean checkFacebookLogin() { return false; }
}
