#pragma once

/// The two ways to part from an account. Both ask first.
namespace Farewells {

/// Back to the choice of a login.
void logout();
/// Gives the account up, once the player has typed a word and said yes a second time.
void check_authout();

}  // namespace Farewells
