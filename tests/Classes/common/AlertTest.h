/*
 * Prepares alerts whose buttons lie at known places, so that tests can answer them with plain
 * taps, and resets the back key around each test.
 */
#pragma once

#include "Classes/app/BackManager.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"
#include "tests/support/game/GameStateTest.h"

/// Alerts have a layout of their own here: Cancel on the left, OK on the right.
class AlertTest : public GameStateTest {
protected:
    void SetUp() override {
        GameStateTest::SetUp();
        files.write("AlertPopupLayer.layout",
                    "text TitleText at 640 500\n"
                    "text MessageText at 640 400\n"
                    "button CancelButton at 500 200 size 200 80\n"
                    "button OKButton at 780 200 size 200 80\n");
        // A layout read earlier would otherwise be used instead of the one just written.
        Layouts::clearCache();
        backKey().reset();
    }
    void TearDown() override {
        backKey().reset();
        Layouts::clearCache();
        GameStateTest::TearDown();
    }

    Utility::CAlertPopupLayer* show(Utility::EAlertType type) {
        RefPtr<Utility::CAlertPopupLayer> alert = Utility::CAlertPopupLayer::create(type);
        scene->addChild(alert);
        // The scene holds the alert from here on, so a caller who needs it after closing must keep
        // a reference.
        return alert;
    }
};
