/*
 * Checks how the base address of the web client follows from the settings: first when a client is
 * created under a server type, then when setServerURL switches a living client. Each address
 * setting holds its own name as its value, so the address found tells which setting was read.
 */
#include "tests/support/game/GameStateTest.h"

#include "Classes/common/Singleton.h"
#include "Classes/net/CWebClient.h"
#include "engine/services/Settings.h"

using ChoiceOfServerTest = GameStateTest;

TEST_F(ChoiceOfServerTest, TheSettingsSayWhichServerTheGameTalksTo) {
    for (const char* key :
         {"gameServer", "reviewServer", "testServer", "loginTestServer", "secondTestServer", "secondLoginTestServer"})
        Deployment::override(key, key);
    // The paths of all commands follow the address.
    for (auto [type, address] : {std::pair{"", "gameServer/"},
                                 {"1", "gameServer/"},
                                 {"2", "reviewServer/"},
                                 {"3", "testServer/"},
                                 {"4", "loginTestServer/"},
                                 {"5", "gameServer/"}}) {
        // An empty type and type 5 both lead to the game server, just as type 1 does.
        Deployment::override("serverType", type);
        // A new client for each row keeps the address of the row before from passing the check.
        Singleton<CWebClient>::destroy();
        EXPECT_EQ(CWebClient::getInstance()->baseAddress(), address);
    }
    Deployment::override("serverType", "1");

    CWebClient* client = CWebClient::getInstance();
    client->setServerURL(ServerType::Live);
    EXPECT_EQ(client->baseAddress(), "gameServer/");
    // Test leads to the second test server here, whereas type 3 above led to testServer.
    client->setServerURL(ServerType::Test);
    EXPECT_EQ(client->baseAddress(), "secondTestServer/");
    client->setServerURL(ServerType::Review);
    EXPECT_EQ(client->baseAddress(), "secondLoginTestServer/");
}
