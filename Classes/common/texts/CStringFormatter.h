#pragma once

#include <cstdint>
#include <string>

class Node;
class Value;

/// Puts the texts of the current language where their keys stand. Splitting and replacing: `StringSplit` and
/// `StringReplace` in GameText.h.
namespace Utility::CStringFormatter {

/// In everything below a layout's root: its texts are keys. They take the language's font and shrink to their area.
void applyLocalize(Node* root);
/// In a table, at any depth.
void applyXMLLocalizeForMap(Value& map);

/// "1,234,567".
std::string getCommaString(int64_t number);

}  // namespace Utility::CStringFormatter
