#include "localserver/commands/Commands.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

Answer listMail(const Question&, World& world) { return Packed().counted(world.account.mails); }

}  // namespace

const CommandTable mailCommands = {
    {"GetMailList", Record, "0", listMail},
    {"ReadMail", Record, "key:i64"},
    {"ReceiveMailItem", Record, "key:i64"},
    {"ReceiveMailCashItem", Record, "key:i64"},
    {"ReceivePostItemCollective", Record, "keys:i64*5"},
};

}  // namespace Server
