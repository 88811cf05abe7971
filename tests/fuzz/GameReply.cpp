// Whatever the game server or the chat server says, into a game that is logged in: through the envelope, the readers of
// records and documents, and the cases that write the game state.
//
// An input is four bytes and the content: the command's place in the table (two bytes), the `Form`, the result.

#include "Classes/app/GameStatus.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/BattleReplies.h"
#include "Classes/net/replies/CardReplies.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/net/replies/GuildReplies.h"
#include "Classes/net/replies/ItemReplies.h"
#include "Classes/net/replies/RankingReplies.h"
#include "Classes/net/replies/ReplyCase.h"
#include "Classes/net/replies/RewardReplies.h"
#include "Classes/net/replies/ShopReplies.h"
#include "Classes/net/replies/VillageReplies.h"
#include "Classes/net/wire/Packing.h"
#include "Classes/net/wire/RequestQueue.h"
#include "Classes/social/chat/ChatManager.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"

#include <cstdlib>

namespace {

enum class Form : uint8_t { Body, Document, Record, ChatFrame, Count };
constexpr size_t headSize = 4;
/// Then the game begins anew, before its lists have grown too long.
constexpr int inputsPerLogin = 5000;

GameSession* session = nullptr;  // never ends: the fuzzer leaves by `exit`

template <class... Contents>
void readAs(const ServerReply& reply) {
    ((std::ranges::count(Contents::commands, reply.command) && reply.read<Contents>()), ...);
}

/// Some of these only a screen's handler reads.
void readAsHandlersDo(const ServerReply& reply) {
    readAs<BattleLogReply, RevengeRequestsReply, CNetRetGetUserBattleRecord, DefenseInfoReply, UpdatedDefenseReply,
           OpponentReply, CNetRetGetMatch, CNetRetBattleResult, StageStartReply, DefenseStartReply, StageResultReply,
           CreviceInfoReply, CreviceStartReply, CreviceEndReply, HeroListReply, HeroLevelUpReply, ArmyListReply,
           ArmyLevelUpReply, CNetRetArmyGradeUp, CNetRetGetArmyGradeUpRetryInfo, GradeUpRetryReply, GradeUpChoiceReply,
           TitleReply, ArmyInventoryReply, ArmyCollectionReply, GuildRankingReply, LentArmiesReply, WithdrawnArmyReply,
           MercenaryListReply, CNetRetGetUseAllianceArmyInfo, GuildWarStartReply, GuildWarRewardReply, ItemListReply,
           ItemUpgradeReply, ComposedItemReply, ItemOptionReply, UnequipReply, ItemInventoryReply, ItemCollectionReply,
           CrestListReply, DisassemblyReply, ComposedCrestReply, CrestExchangeReply, EssenceExchangeReply,
           CNetRetGetRangeRankList, CNetRetMyRank, CNetRetGetRankReward, CNetRetGetCrackOfTimeRankingList,
           CNetRetGetMyCrackOfTimeRanking, CNetRetGetCrackOfTimeRankReward, CreviceArmiesReply, QuestListReply,
           QuestRewardReply, CNetRetGetLevelupPackageInfo, CNetRetSelectLevelupRewardAr, PackageRewardReply,
           AttendanceRewardReply, BurningTimesReply, MailListReply, MailGiftReply, MailWealthReply, ArmyDrawReply,
           ItemDrawReply, DailyDrawReply, DrawDiscountReply, MileageRewardReply, RouletteReply, MedalReply,
           SecretShopReply, SecretPurchaseReply, SecretSlotReply, BoughtProductsReply, PendingPurchasesReply,
           DeliveredProductReply, TileListReply, UpgradeReply, CompletionReply, ProductionReply, RitualReply,
           TreasureBoxTimeReply, TreasureBoxReply>(reply);
}

void logIn() {
    session->servers().game.loadSample("GuildMaster");
    session->restart();
    if (!session->play("include ToTheVillage.play")) std::abort();
}

void writeSeed(const std::string& folder, const WebServer::Request& request, const std::string& body) {
    const auto commands = allCommands();
    const auto command =
        std::ranges::find(commands, request.path.substr(request.path.rfind('/') + 1), &CommandInfo::name);
    if (command == commands.end()) return;
    const auto place = command - commands.begin();
    const Value envelope = readJson(body);
    const bool isRecord = envelope.has("MSG");
    const std::string head{static_cast<char>(place), static_cast<char>(place >> 8),
                           static_cast<char>(isRecord ? Form::Record : Form::Document),
                           static_cast<char>(envelope["rc"].toInt())};
    const auto content = isRecord ? fromBase64(envelope["MSG"].text()) : DecodePacket(envelope["msg"].text());
    Files::write(formatted("%s/%s-%d", folder, command->name, envelope["rc"].toInt()), head + content.value_or(""));
}

/// The local server's answers to a restless player, and a line of each kind from the chat.
void writeSeeds(const std::string& folder) {
    GameServer& server = session->servers().game;
    server.web.answer("*", [&server, folder](const WebServer::Request& request) {
        WebServer::Reply reply = server.answer(request);
        writeSeed(folder, request, reply.body);
        return reply;
    });
    logIn();
    session->play("random 1 3000");
    server.web.answer("*", [&server](const WebServer::Request& request) { return server.answer(request); });

    const ChatPacket::Member line[] = {{"Name", "Ann"}, {"Message", "Hello"}, {"title", "News"}, {"channel", 1}};
    for (int type = 0; type <= static_cast<int>(PROTOCOL_ID::LOGIN_REQUEST); ++type)
        Files::write(formatted("%s/chat-%d", folder, type), std::string{0, 0, static_cast<char>(Form::ChatFrame), 0} +
                                                                ChatPacket::write(PROTOCOL_ID{type}, line));
}

void hearChat(const std::string& frame) {
    ChatManager::getInstance()->onMessage(frame);
    if (const auto packet = ChatPacket::read(frame))
        for (int view : {0, 1}) ChatManager::convertToMessage(*packet, static_cast<ChatLayerType>(view));
}

void hearReply(Command command, Form form, int result, const std::string& content) {
    ServerReply reply{command, result, game()};
    HttpResponse response{.status = 200, .body = content, .error = {}, .request = {}};
    if (form == Form::Document) {
        reply.document = readJson(content);
        response.body = writeJson(Value::map({{"rc", result}, {"z", 1}, {"msg", EncodePacket(content)}}));
    } else if (form == Form::Record) {
        reply.record = content;
        response.body = writeJson(Value::map({{"rc", result}, {"NEW", 125}, {"MSG", toBase64(content)}}));
    }
    readAsHandlersDo(reply);
    httpGetData(command, response, {});
}

// The game is built by g++, whose way of telling where it has been the fuzzer doesn't know.
__attribute__((section("__libfuzzer_extra_counters"))) uint8_t visits[1 << 16];

}  // namespace

extern "C" __attribute__((no_sanitize("address", "undefined"), no_sanitize_coverage)) void
__wrap___sanitizer_cov_trace_pc() {
    const auto place = reinterpret_cast<uintptr_t>(__builtin_return_address(0));
    ++visits[(place ^ place >> 16) % sizeof visits];
}

/// The last argument is the folder of inputs, or one input.
extern "C" int LLVMFuzzerInitialize(int* count, char*** arguments) {
    setLogSink([](std::string_view) {});
    session = new GameSession({.account = "GuildMaster", .out = "build/fuzz/GameReply"});
    session->launch();
    const std::string inputs = (*arguments)[*count - 1];
    if (Files::folderExists(inputs) && !Files::exists(inputs + "/chat-0")) writeSeeds(inputs);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size < headSize) return 0;
    if (static int inputs = 0; inputs++ % inputsPerLogin == 0) logIn();

    const Command command = allCommands()[(data[0] | data[1] << 8) % allCommands().size()].command;
    const auto form = static_cast<Form>(data[2] % static_cast<int>(Form::Count));
    const std::string content(reinterpret_cast<const char*>(data) + headSize, size - headSize);
    form == Form::ChatFrame ? hearChat(content) : hearReply(command, form, data[3], content);

    // The session goes on, whatever was said.
    game().networkErrorFlag = false;
    GameStatus = G_STATUS_VILLAGE;
    CWebClient::getInstance()->queue().cancel([](const RequestQueue::Request&) { return true; });
    Ref::releaseUnowned();
    return 0;
}
