#pragma once

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/Popup.h"

class EditBox;

/// What the settings and the pop-ups that open from them are drawn with.
namespace SettingsLooks {

inline constexpr Size frameSize{796, 530};
inline constexpr Color4 ink = Style::onPaper.color;

/// A sand-coloured box, and a plate of any colour to lie on one. Both hang from the middle of their upper edge.
Node* drawBox(Node* parent, Size size, Vec2 top);
Node* drawPlate(Node* parent, Size size, Vec2 top, Color3 color = {230, 208, 162});
/// The dark ground of something to type or to read off.
RefPtr<NineSlice> createField(Size size);
RefPtr<EditBox> createEntryBox(Size size, NineSlice* ground);
/// With the words of a key on it, as large as fits.
MenuItemSprite* drawButton(Node* parent, std::string_view picture, std::string_view captionKey, int captionSize,
                           MenuItem::Function function, const ButtonPlace& place);

}  // namespace SettingsLooks

/// Covers the settings with a frame like theirs, and keeps all touches from them.
class SettingsCover : public Popup {
protected:
    /// In place of the one before. Answers what pops in with it: places on it are those of the screen.
    Node* drawFrame(std::string_view titleKey);
    void closing() override;
};
