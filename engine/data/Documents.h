#pragma once

#include "engine/data/Value.h"

#include <string>
#include <string_view>
#include <vector>

/// Readers and writers of the text formats that data comes in. Malformed input gives an empty value and one log
/// line that names the source; nothing of a broken document is handed out.

/// An XML property list: dict, array, string, integer, real, true, false, date and data (both as text).
Value readPropertyList(std::string_view document, std::string_view source = "property list");
std::string writePropertyList(const Value& value);

/// `null` becomes an empty value. Whole numbers keep all their 64 bits.
Value readJson(std::string_view document, std::string_view source = "JSON");
std::string writeJson(const Value& value);

/// An XML element with its children in order. Entities are resolved and white space inside texts is kept.
struct XmlElement {
    std::string name;
    std::string text;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<XmlElement> children;

    /// "" when missing.
    const std::string& attribute(std::string_view name) const;
    /// The first child of that name, or none.
    const XmlElement* child(std::string_view name) const;
};
/// The root element; one without a name when the document is malformed.
XmlElement readXml(std::string_view document, std::string_view source = "XML");
