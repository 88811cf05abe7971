#pragma once

#include "Classes/app/BackManager.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/ui/Menu.h"
#include "localserver/world/World.h"
#include "tests/support/game/PlayedTest.h"

/// A test in the whole game, with the war office open on a view.
class OfficeTest : public PlayedTest {
protected:
    /// It has no content of its own.
    static constexpr OfficeView emptyView{29};

    /// The account may be changed on the server before the player logs in.
    void open(OfficeView view, const std::string& account = "Veteran",
              const std::function<void(Server::World&)>& change = {}) {
        launch({.account = account});
        if (change) session->servers().game.changeAccount(change);
        ASSERT_TRUE(play(formatted("include ToTheVillage.play\noffice %d\nwait 0.3", static_cast<int>(view))));
    }

    static CArmyData* card(int64_t key) { return game().armyList.find(key); }
    static bool isEnabled(std::string_view button) { return Office::office().findBelow<MenuItem>(button)->isEnabled(); }
};
