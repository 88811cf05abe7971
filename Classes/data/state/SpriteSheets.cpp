/*
 * Registers sprite sheets with Pictures by name. loadVillage names all seven main sheets again but
 * only adds, while loadMain replaces them.
 */
#include "Classes/data/state/SpriteSheets.h"

#include "Classes/common/texts/CLocalizable.h"
#include "engine/draw/Pictures.h"

void SpriteSheets::loadMain() {
    for (const char* sheet : {"MainUI.plist", "PopupUI.plist", "QZ_UI_Common.plist", "QZ_Mid.plist", "UnitCardUI.plist",
                              "MainText.plist", "MainImageText.plist"}) {
        // The old sheet has to go before the new one is added, or pictures from before a resource
        // pack could remain in use.
        Pictures::removeSheet(sheet, true);
        Pictures::addSheet(sheet);
    }
}

// Unlike loadMain, this removes nothing first, so it is not the way to bring in changed files.
void SpriteSheets::loadVillage() {
    for (const char* sheet :
         {"MainUI.plist", "PopupUI.plist", "QZ_UI_Common.plist", "QZ_Mid.plist", "MercUI.plist", "UnitCardUI.plist",
          "ResourceUI.plist", "UI_Cloud.plist", "EffectUI.plist", "MainText.plist", "MainImageText.plist"})
        Pictures::addSheet(sheet);
    // Only the English title is drawn as pictures.
    if (CLocalizable::getInstance()->language() == Language::English) Pictures::addSheet("MainTitleText.plist");
    for (const char* sheet : {"UI_ExploreStage.plist", "MercButtonUI.plist", "Merc2UI.plist"})
        Pictures::addSheet(sheet);
}
