/*
 * Replaces keys by texts through `localizable`, in a tree of widgets or in a table; a text that is
 * no key comes back unchanged.
 */
#include "Classes/common/texts/CStringFormatter.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/data/Value.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

// Goes down recursively, below text widgets too. The root's own text is left alone.
void Utility::CStringFormatter::applyLocalize(Node* root) {
    for (const RefPtr<Node>& child : root->children()) {
        if (auto* text = dynamic_cast<TextWidget*>(child.get())) {
            text->setText(localizable(text->text()));
            text->setFont(CLocalizable::getInstance()->font());
            text->label()->setShrinksToFit(true);
            if (text->customProperty() == "1") text->label()->setBreaksAnywhere(true);
        }
        applyLocalize(child);
    }
}

void Utility::CStringFormatter::applyXMLLocalizeForMap(Value& map) {
    map.changeTexts([](const std::string& key, bool inList) {
        std::string text = localizable(key);
        // Outside lists, a backslash still left after the lookup is a line break: `A\B` becomes
        // two lines.
        if (!inList) std::ranges::replace(text, '\\', '\n');
        return text;
    });
}

std::string Utility::CStringFormatter::getCommaString(int64_t number) { return CommaNumber(number); }
