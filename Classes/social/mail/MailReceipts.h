#pragma once

class CPostData;

// Receiving mail. The replies belong to the game state, not to the open box: a gift is booked whatever has become of
// that.
namespace MailBox {

/// Asks for one mail's gift and presents it, or tells the player why he can't have it now.
void getPostContents(CPostData* mail);
/// All wealth at once, with one summary at the end.
void getBatchWealthPostContents();

}  // namespace MailBox
