/*
 * Logs the player in, sets up or ends the account, and moves it to another device. There is one
 * account, and a login stores the platform id where one is sent, opens a session with new keys and
 * reports through its result whether the account is leaving, new or ready. An empty nickname is
 * what marks a new account: createAccount works just in that state and fills the account from a
 * start file. An empty platform id likewise marks a guest, until becomeMember or a login sets it.
 */
#include "localserver/commands/Commands.h"

#include "engine/base/Log.h"
#include "localserver/account/AccountText.h"
#include "localserver/world/Presents.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

constexpr std::string_view takenNickname = "Taken";
constexpr int64_t transferCodeLife = 5 * minute;

/// Of letters and digits that nobody mistakes for each other.
std::string inventCode(Dice& dice, std::string_view signs = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789") {
    // Sixteen signs, whichever set is passed. The default set lacks I, O, 0 and 1, while the
    // transfer code asks for digits alone.
    std::string code(16, ' ');
    for (char& sign : code) sign = dice.pick(signs);
    return code;
}

// ---- Logging in

/// Every version may play.
Answer checkVersion(const Question&, World&) { return Packed(); }

Result resultOfLogin(const Account& account) {
    // Leaving is tested first, so an account that is leaving reports that even if it has no
    // nickname.
    return account.leaving ? Result::Leaving : account.nickname.empty() ? Result::NewAccount : Result::Fine;
}

Answer logInAsGuest(const Question&, World& world) {
    constexpr int levelPackages[] = {9, 10};
    constexpr int founderPackage = 7;
    const Account& account = world.account;
    auto owns = [&](int product) { return findId(account.purchases, product) != nullptr; };

    // Packages and the attendance present come before the record is written, so that the days sent
    // below are those after today's payments.
    payDailyPackages(world);
    bool hasPresent = giveAttendancePresent(world);
    const Session& session = openSession(world);
    Packed record;
    record.skip(1).i64(session.accountId).i32(session.loginKey).u8(session.headerByte);
    // The fields up to here fill 16 bytes, and the packages start at offset 19. Days left are
    // taken by place in dailyPackages, not by product number: 30 is sent as 29, and both 1 and 0
    // are sent as 0.
    record.u8(hasPresent).u8(account.loginDays).at(19);
    // The game counts a package's days from the one after the purchase.
    for (int i = 0; int product : dailyPackages)
        record.u8(owns(product)).i32(daysOfPackage - 1).i32(std::max(account.packageDays[i++] - 1, 0));
    record.u8(owns(founderPackage)).text(session.cryptoKey, 34).u8(owns(levelPackages[0])).u8(owns(levelPackages[1]));
    // The same pair of hours goes to two fixed offsets, so fields added before them must not reach
    // beyond 117.
    for (int closedHours : {117, 121}) record.at(closedHours).u8(resetHour).u8(countingHour);
    return {record.u8(resetHour), resultOfLogin(account)};
}

/// The one account is that of whoever comes.
Answer logIn(const Question& question, World& world) {
    // Stored first, then the rest runs as for a guest, which leaves the platform id alone.
    world.account.platformId = question.text("platformId");
    return logInAsGuest(question, world);
}

Answer logInByDocument(const Question& question, World& world) {
    world.account.platformId = question.text("KakaoID");
    // This way of logging in opens a session but pays no packages and gives no attendance present.
    // The new keys replace those of an earlier login.
    const Session& session = openSession(world);
    Answer answer =
        document({{"AccountID", session.accountId}, {"LoginKey", session.loginKey}, {"cryptoKey", session.cryptoKey}});
    answer.result = resultOfLogin(world.account);
    return answer;
}

Answer logOut(const Question&, World&) { return document(); }

// ---- Making and ending the account

Answer checkNickname(const Question& question, World&) {
    // createAccount runs this check again on its own question, so both commands judge a name
    // alike.
    const std::string& name = question.text("nickname");
    if (name.empty()) return refused();
    return name == takenNickname ? refused(Result::NicknameTaken) : Packed();
}

Answer createAccount(const Question& question, World& world) {
    Account& account = world.account;
    // A nickname means that the account is already in use, and going on would overwrite it with
    // the start file.
    if (!account.nickname.empty()) return refused();
    if (Answer check = checkNickname(question, world); check.isRefusal) return check;

    std::string complaint;
    std::optional<AccountData> start = readAccountFile("Newcomer", world.tables, world.now, complaint);
    // A start file that can't be read ends the command while the account is still untouched, as
    // the steps below work on the copy until it is complete.
    if (!expect(start.has_value(), complaint)) return refused();
    // These must outlive the replacement. Without the session, the keys that the game got at login
    // would no longer match the account.
    start->session = account.session;
    start->platformId = account.platformId;
    start->luck = account.luck;
    start->nickname = question.text("nickname");
    // Assigns just the AccountData part. Whatever Account holds beyond it stays as it is.
    static_cast<AccountData&>(account) = *start;
    // The days are set to 0 and the present is marked as due before it is given, so the first day
    // starts afresh whatever the start file says. The answer reads loginDays after that call.
    account.loginDays = 0;
    account.today.presentDue = true;
    giveAttendancePresent(world);
    return Packed().skip(1).u8(account.loginDays);
}

template <bool leaves>
Answer setLeaving(const Question& question, World& world) {
    Account& account = world.account;
    // Refuses another account's id, and also a change to the state that already holds, such as
    // leaving twice or retracting without having left.
    if (question.key("accountID") != account.session.accountId || account.leaving == leaves) return refused();
    account.leaving = leaves;
    return document();
}

// ---- Guests, and moving to another device

Answer becomeMember(const Question& question, World& world) {
    // An empty id would leave the account a guest, since emptiness is what the next test goes by.
    if (question.text("KakaoID").empty()) return refused();
    if (!world.account.platformId.empty()) return refused(Result::AlreadyMember);
    world.account.platformId = question.text("KakaoID");
    return document();
}

Answer giveTransferCode(const Question&, World& world) {
    // A new code replaces the one before, which stops working at once.
    world.account.transferCode = inventCode(world.dice, "0123456789");
    world.account.transferCodeEnd = world.now + transferCodeLife;
    return document({{"InterlockCode", world.account.transferCode}});
}

Answer takeTransferCode(const Question& question, World& world) {
    Account& account = world.account;
    // The test for an empty code has to be there: without it, an empty text would match an account
    // that has given out no code.
    if (account.transferCode.empty() || question.text("InterlockCode") != account.transferCode)
        return refused(Result::WrongTransferCode);
    // The code still works at the very second of its end.
    if (world.now > account.transferCodeEnd) return refused(Result::TransferCodeExpired);
    // Cleared on success, so a code moves the account once.
    account.transferCode.clear();
    account.platformId = question.text("KakaoID");
    return document();
}

}  // namespace

const Session& openSession(World& world) {
    Session& session = world.account.session;
    // The upper limit keeps the key within a signed 32-bit field, which is how the login record
    // sends it. The header byte below fits one byte and is not 0.
    session.loginKey = world.dice.between(1, 2'000'000'000);
    session.headerByte = world.dice.between(1, 255);
    session.cryptoKey = inventCode(world.dice);
    session.start = world.now;
    return session;
}

// Leave and Retract are one template with opposite flags. CreateCivil must keep the field name
// nickname, because its question is passed on to checkNickname.
const CommandTable loginCommands = {
    {"VersionCheck", BareRecord, "version:u8*3", checkVersion},
    {"AuthLogin", BareRecord,
     "market:u8 platformId:text64 device:u8 deviceId:text512 language:i16 version:u8*3 code:text32 time:text32 "
     "check:text128",
     logIn},
    {"GuestLogin", BareRecord, "market:u8 0*128 device:u8 deviceId:text512 language:i16 version:u8*3", logInAsGuest},
    {"AuthLogout", Document, "", logOut},
    {"DuplicationNickName", BareRecord, "nickname:text18", checkNickname},
    {"CreateCivil", Record, "nickname:text18 language:i16", createAccount},
    {"Leave", BareDocument, "accountID", setLeaving<true>},
    {"Retract", BareDocument, "accountID", setLeaving<false>},
    {"ChangeGuest2RegularMember", BareDocument, "ApplicateionID:text KakaoID:text", becomeMember},
    {"RequestAuthInterLock", BareDocument, "", giveTransferCode},
    {"AuthInterLockLogin", BareDocument, "InterlockCode:text ApplicateionID:text KakaoID:text deviceType",
     takeTransferCode},
};

const CommandTable bareAddressCommands = {
    {"", BareDocument, "ApplicateionID:text KakaoID:text LanguageType SecurityToken:text StoreType:text UserType:text",
     logInByDocument},
};

}  // namespace Server
