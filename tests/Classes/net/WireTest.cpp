/*
 * Checks the exact bytes and texts that requests put on the wire. Each test sends through the
 * client or the Send functions and compares the last caught request with one built by hand from
 * offsets and JSON. Records, documents and the envelope around them are covered, as well as the
 * limits beyond which nothing is sent.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/net/requests/Sending.h"
#include "Classes/net/wire/Packing.h"
#include "engine/services/Settings.h"
#include "tests/Classes/net/ClientTest.h"
#include "tests/support/CaughtCalls.h"

using namespace std::string_literals;
using WireTest = ClientTest;

TEST_F(WireTest, PackingComesBackAndRefusesWhatIsBroken) {
    for (auto [bytes, text] : {std::pair{""s, ""}, {"f"s, "Zg=="}, {"fo"s, "Zm8="}, {"\xfb\xff\0"s, "+/8A"}}) {
        EXPECT_EQ(toBase64(bytes), text);
        EXPECT_EQ(fromBase64(text), bytes);
    }
    EXPECT_EQ(EncodePacket("{}"), "AgR7fQ==");
    EXPECT_EQ(DecodePacket("AgR7fQ=="), "{}");
    // Missing padding, a foreign character, a packet cut short, padding alone, and good Base64
    // around bytes that cannot be unpacked.
    for (const std::string& broken : {"AgR7fQ="s, "Ag*7fQ=="s, "AgR7"s, "===="s, toBase64("\xff\xff\xff\xff\x0f\0x"s)})
        EXPECT_FALSE(DecodePacket(broken)) << broken;
}

TEST_F(WireTest, ARecordTravelsBehindTheSessionsHeaderOnceThereIsOne) {
    client().headerByte = 0x1'09;
    client().SendKeepAlive();
    EXPECT_EQ(requests.last().address, "http://server/Game/kelmoor/KeepAlive");
    // The keep-alive has no data of its own, so the packet is the 16 bytes of the header: account
    // at 0, login key at 8, the length 16 at 12. Of the header byte 0x109 only the low part, 9, is
    // sent.
    std::string packet = Fields(16).at(0, account).at(8, 77).at<uint16_t>(12, 16).byte(14, 9).bytes;
    EXPECT_EQ(requests.last().body, R"({"MSG":")" + toBase64(packet) + R"("})");

    client().VersionCheck();
    EXPECT_EQ(requests.last().address, "http://server/Login/kelmoor/VersionCheck");
    EXPECT_EQ(requests.last().body, R"({"MSG":"AwEA"})");
}

TEST_F(WireTest, TheEnvelopeCarriesTheKeyExceptForTheAccountsCommands) {
    auto envelope = [](std::string_view text, std::string_view rest) {
        // The length counts the packed text, not the JSON that went into it.
        std::string message = EncodePacket(text);
        return formatted(R"({"AccountID":5000000001,"len":%d,"message":"%s"%s})", message.size(), message, rest);
    };
    constexpr std::string_view session = R"({"AccountID":5000000001,"LoginKey":77})";
    Deployment::override("cryptoKey", "usual");
    client().GetServerTime();
    EXPECT_EQ(requests.last().body, envelope(session, R"(,"cryptoKey":"usual")"));
    // A key of the session's own replaces the one from the deployment. The logout after it carries
    // neither.
    client().cryptoKey = "own";
    client().GetServerTime();
    EXPECT_EQ(requests.last().body, envelope(session, R"(,"cryptoKey":"own")"));
    client().AuthLogOut();
    EXPECT_EQ(requests.last().body, envelope(session, ""));

    client().requestLogin();
    EXPECT_EQ(requests.last().address, "http://server/");
    EXPECT_TRUE(requests.last().body.ends_with(R"("cryptoKey":"own"})"));
}

TEST_F(WireTest, ADocumentKeepsItsOrderAtEveryDepth) {
    // The keys stay as they were given, z before a. A bool is written as 1, quotes and line breaks
    // are escaped, and é goes out as it is.
    std::vector rows{RequestDocument({{"z", true}, {"a", "\"é\n"}}), RequestDocument()};
    EXPECT_EQ(RequestDocument({{"rows", rows}, {"keys", Value::list({3, Placeholder::int64})}}).text(),
              R"({"rows":[{"z":1,"a":"\"é\n"},{}],"keys":[3,9223372036854775807]})");
}

TEST_F(WireTest, WhatDoesNotFitItsCommandIsNotSent) {
    SendDataPacket(Command::GetServerTime, RequestRecord());
    SendJsonPacket(Command::KeepAlive, GetSendDoc());
    // One byte too many: 8182 are refused as a whole and not cut, while 8181 leave.
    SendDataPacket(Command::KeepAlive, RequestRecord().zerosTo(8182));
    EXPECT_TRUE(requests.all().empty());
    SendDataPacket(Command::KeepAlive, RequestRecord().zerosTo(8181));
    EXPECT_EQ(requests.last().record.size(), 8181u);
}

/// Every text that it is asked for is the name of the question.
struct EchoingPhone : Activity {
    // Lets a field show which question filled it: a record with "getUUID" at 130 proves that the
    // phone was asked for just that.
    Value call(std::string_view method, Arguments, Value::Kind) override { return method; }
    void sendMessage(std::string_view, std::string_view) override {}
};

TEST_F(WireTest, TheAccountsRequestsHaveTheirFields) {
    CaughtCalls untilTheEnd;
    Activity::use(std::make_unique<EchoingPhone>());
    client().m_KakaoID = "user";

    // Both logins share these fields. The longer one adds the user's name at 1 and three answers
    // of the phone from 1159 on, 64 bytes apart.
    auto login = [](size_t size) {
        return Fields(size).byte(0, 54).byte(129, 2).text(130, u"getUUID").byte(1156, 1).byte(1158, 3);
    };
    client().GuestLogin();
    EXPECT_EQ(requests.last().record, login(1159).bytes);
    client().AuthLogin();
    EXPECT_EQ(requests.last().record, login(1543)
                                          .text(1, u"user")
                                          .text(1159, u"dasquin_GetPNCode")
                                          .text(1223, u"dasquin_GetTime")
                                          .text(1287, u"dasquin_GetCK")
                                          .bytes);
    client().CreateCivil("아서");
    EXPECT_EQ(requests.last().record, Fields(38).text(0, u"아서").bytes);

    game->settingInfo->noticePush = game->settingInfo->vibration = true;
    client().UpdateOption();
    EXPECT_EQ(requests.last().record,
              Fields(1033).byte(0, 2).byte(2, 1).byte(7, 1).byte(8, 54).text(9, u"getDevicePushID").bytes);

    client().AuthLeave();
    // Keys are compared letter for letter: accountID has a small a here, unlike the envelope's
    // AccountID.
    EXPECT_EQ(requests.last().text, R"({"accountID":5000000001})");
    client().reqInterLockCode();
    EXPECT_EQ(requests.last().text, "{}");
    client().interLockLogin("ABCD");
    EXPECT_EQ(requests.last().text,
              R"({"InterlockCode":"ABCD","ApplicateionID":"getUUID","KakaoID":"user","deviceType":1})");
    // The code was sent in the request above but must not show up in any line of the log.
    EXPECT_TRUE(
        std::ranges::none_of(files.log.lines, [](const std::string& line) { return line.find("ABCD") != line.npos; }));
}
