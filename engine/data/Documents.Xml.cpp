/*
 * Parses XML with tinyxml2 and copies the tree, from the root down, into XmlElement values that
 * own their strings, so nothing refers to the parser's document once it is gone.
 */
#include "engine/data/Documents.h"
#include "engine/base/Log.h"

#include <tinyxml2.h>

#include <algorithm>

namespace {

XmlElement convert(const tinyxml2::XMLElement& from) {
    XmlElement element;
    element.name = from.Name();
    for (auto* attribute = from.FirstAttribute(); attribute; attribute = attribute->Next())
        element.attributes.emplace_back(attribute->Name(), attribute->Value());
    // Texts before and after a child are joined: x, a child, then y give "xy". Comments are
    // neither text nor element and drop out.
    for (auto* node = from.FirstChild(); node; node = node->NextSibling()) {
        if (auto* text = node->ToText()) element.text += text->Value();
        if (auto* child = node->ToElement()) element.children.push_back(convert(*child));
    }
    return element;
}

}  // namespace

const std::string& XmlElement::attribute(std::string_view name) const {
    // Never deleted, so the reference stays valid even while static objects are destroyed at exit.
    static const auto& none = *new std::string();
    auto found = std::ranges::find(attributes, name, &std::pair<std::string, std::string>::first);
    return found == attributes.end() ? none : found->second;
}

const XmlElement* XmlElement::child(std::string_view name) const {
    auto found = std::ranges::find(children, name, &XmlElement::name);
    return found == children.end() ? nullptr : &*found;
}

XmlElement readXml(std::string_view document, std::string_view source) {
    tinyxml2::XMLDocument xml;
    // A text may parse and still have no root, for example when it holds only a comment.
    if (xml.Parse(document.data(), document.size()) == tinyxml2::XML_SUCCESS && xml.RootElement())
        return convert(*xml.RootElement());
    logLine("%s: malformed XML in line %d", source, xml.ErrorLineNum());
    return {};
}
