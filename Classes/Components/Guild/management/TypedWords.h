#pragma once

#include <string>
#include <string_view>

class EditBox;
class TextWidget;

// The guild's name, when it is founded or renamed, and its notice.
namespace GuildLayer {

inline constexpr int shortestGuildName = 2, longestGuildName = 8;
/// Tells the player when it holds a forbidden word or sign.
bool checkGuildName(const std::string& name);
void showRefusalOfName(int result);

/// A box that only the code opens. What is typed into it shows in the text, beside which it lies.
EditBox* addHiddenEditBox(TextWidget* text, int longest);
/// The message when the server doesn't take the words themselves, else the usual alert.
void showRefusalOfWords(int result, std::string_view messageKey);

}  // namespace GuildLayer
