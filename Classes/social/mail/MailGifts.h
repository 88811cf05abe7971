#pragma once

#include <cstdint>

enum class MAIL_GIFT_TYPE : int;
struct MailGiftReply;

namespace MailBox {

/// Books what a mail has brought, and presents it over the mail box.
void takeGift(const MailGiftReply& gift);
/// "Gold received: 5,000", for the kinds that are only counted.
void noticeGain(MAIL_GIFT_TYPE kind, int64_t gain);

}  // namespace MailBox
