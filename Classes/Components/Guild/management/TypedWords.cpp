/*
 * Helpers for text that the player types: a check before it is sent, the message when the server
 * refuses it, and an edit box that stays unseen while a text widget shows its contents.
 */
#include "Classes/Components/Guild/management/TypedWords.h"

#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/Result.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

static constexpr std::string_view badNameMessage = "CGuildNameEditPopupLayer_001";

bool checkGuildName(const std::string& name) {
    if (!CLocalizable::getInstance()->findNotWord(name) && checkUseHangle(name)) return true;
    notice(badNameMessage);
    return false;
}

void showRefusalOfName(int result) { showRefusalOfWords(result, badNameMessage); }

EditBox* addHiddenEditBox(TextWidget* text, int longest) {
    RefPtr<EditBox> box = EditBox::create(text->contentSize());
    box->setAnchor(text->anchor());
    box->setPosition(text->position());
    box->setMaxLength(longest);
    // The box takes no touches itself: the caller opens its keyboard, and `text` shows what is
    // typed.
    box->setEnabled(false);
    box->setVisible(false);
    box->changed = {text, [text](EditBox*, const std::string& typed) { text->setText(typed); }};
    if (Node* parent = text->parent()) parent->addChild(box);
    return box;
}

void showRefusalOfWords(int result, std::string_view messageKey) {
    // Only a refusal of the words themselves gets the caller's message; any other result is shown
    // as a server error.
    if (result != Result::WordsRefused) return showServerErrorCodeMessage(result);
    showNoticeAlert(localizable(messageKey))->setZOrder(refusalZ);
}

}  // namespace GuildLayer
