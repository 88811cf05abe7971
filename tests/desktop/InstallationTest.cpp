/*
 * Opens two installations one after the other on the same data folder. The first must put its own
 * server's address over that of deployment.json, and the second must find the settings and the
 * account that the first one left.
 */
#include "desktop/Installation.h"

#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

TEST(InstallationTest, TheGameFindsItsFilesItsServersAndWhatItHasStored) {
    TestFolder folder;
    folder.write("pack/app/deployment.json", R"({"gameServer": "http://far.away/", "packageName": "sample"})");
    const std::string data = folder / "new/data";
    {
        Installation first(folder / "pack", data);
        EXPECT_EQ(Deployment::text("gameServer"), first.servers.game.address());
        EXPECT_EQ(Deployment::text("packageName"), "sample");
        EXPECT_FALSE(Settings::has("volume"));
        Settings::set("volume", 7);
        first.servers.game.setAccount(Value::map({{"gold", 500}}));
    }
    // The block above has ended the first installation, so its files are free for this one.
    Installation second(folder / "pack", data);
    EXPECT_EQ(Settings::getInt("volume"), 7);
    EXPECT_EQ(second.servers.game.account()["gold"].toInt(), 500);
    EXPECT_TRUE(Files::exists(data + "/settings.json"));
}

}  // namespace
