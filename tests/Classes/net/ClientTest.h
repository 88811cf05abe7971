/*
 * Gives tests of the web client a logged-in session, a view of the alerts in the scene and a
 * builder for binary records. SetUp prepares the client after the base fixture, and beginAgain
 * brings a test back to nearly that point between cases. Fields starts as zeros, takes values at
 * byte offsets through chained calls and converts to a view of its bytes.
 */
#pragma once

#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/net/CWebClient.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"
#include "tests/support/game/GameStateTest.h"

#include <cstring>

/// A session of account 5,000,000,001. Alerts show the keys of their texts.
class ClientTest : public GameStateTest {
protected:
    static constexpr int64_t account = 5'000'000'001;
    using Texts = std::vector<std::string>;

    void SetUp() override {
        GameStateTest::SetUp();
        files.write("AlertPopupLayer.layout",
                    "text TitleText\ntext MessageText\nbutton CancelButton\nbutton OKButton\n");
        // Clearing after the write keeps a layout cached earlier from being used in place of this
        // one.
        Layouts::clearCache();
        GameStatus = G_STATUS_LOGIN;
        client().accountId = account;
        client().loginKey = 77;
        client().SetIpAddres("http://server/");
    }
    void TearDown() override {
        Layouts::clearCache();
        GameStateTest::TearDown();
    }

    static CWebClient& client() { return *CWebClient::getInstance(); }
    static int busyCount() { return CPlatform::getInstance()->referenceCount(); }

    std::vector<Utility::CAlertPopupLayer*> alerts() const {
        std::vector<Utility::CAlertPopupLayer*> found;
        for (Node* child : scene->children())
            if (auto* alert = dynamic_cast<Utility::CAlertPopupLayer*>(child)) found.push_back(alert);
        return found;
    }
    Texts messages() const {
        Texts texts;
        for (Utility::CAlertPopupLayer* alert : alerts()) texts.push_back(alert->getMessageText()->text());
        return texts;
    }
    /// For the next row of a table of cases.
    void beginAgain() {
        // alerts() returns a list of its own, so closing an alert may change the scene's children
        // without disturbing the loop.
        for (Utility::CAlertPopupLayer* alert : alerts()) alert->close();
        requests.clear();
        game->networkErrorFlag = false;
        GameStatus = G_STATUS_LOGIN;
    }
};

/// A record of zeros with fields at their offsets.
struct Fields {
    explicit Fields(size_t size) : bytes(size, '\0') {}
    template <class T>
    Fields& at(size_t offset, T value) {
        // Looking up the last byte with at() makes a field that passes the end throw: four bytes
        // at offset 6 of an 8-byte record ask for byte 9. memcpy needs no alignment.
        std::memcpy(&bytes.at(offset + sizeof(T) - 1) - (sizeof(T) - 1), &value, sizeof(T));
        return *this;
    }
    Fields& byte(size_t offset, int value) { return at(offset, static_cast<uint8_t>(value)); }
    Fields& text(size_t offset, std::u16string_view text) {
        // Each UTF-16 unit takes two bytes, and no terminator is written.
        for (size_t i = 0; i < text.size(); ++i) at(offset + 2 * i, text[i]);
        return *this;
    }
    /// The 4th of May 2024, at this hour.
    Fields& time(size_t offset, uint8_t hour) { return at(offset, CDateTime{24, 5, 4, hour, 0, 0}); }
    // The view points into this object, which must outlive it.
    operator std::string_view() const { return bytes; }

    std::string bytes;
};
