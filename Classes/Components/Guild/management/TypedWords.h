#pragma once

#include <string_view>

class EditBox;
class TextWidget;

// What the guild's name and its notice have in common.
namespace GuildLayer {

/// A box that only the code opens. What is typed into it shows in the text, beside which it lies.
EditBox* addHiddenEditBox(TextWidget* text, int longest);
/// The message when the server doesn't take the words themselves, else the usual alert.
void showRefusalOfWords(int result, std::string_view messageKey);

}  // namespace GuildLayer
