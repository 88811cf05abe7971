#pragma once

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

/// What several of the village's pop-ups draw.
namespace PopupParts {

/// A stretched picture whose anchor stands at the position.
Node* drawBox(Node* parent, std::string_view picture, Size size, Vec2 position, Vec2 anchor = Anchor::middle);
/// What a list lies in; it hangs from the middle of its upper edge.
Node* drawListBox(Node* parent, Size size, Vec2 top);
/// What a list says while it has no rows. It is hidden until the list shows it.
Label* drawEmptyNote(Node* parent, Vec2 position, std::string_view key);
/// The ground of a list's row; the first has a picture of its own.
Node* drawRowBox(Node* parent, int index, Size size, Vec2 position);
/// A button with a picture of its words, made to fit.
MenuItemSprite* drawCaptionedButton(Node* parent, std::string_view picture, std::string_view caption,
                                    MenuItem::Function function, ButtonPlace place);

/// Gives a tab the look of the open one or of the others.
void showTab(MenuItemSprite* tab, std::string_view title, bool isOpen);

/// "5 minutes ago".
std::string timeSince(const _GAME_TIME& time);

}  // namespace PopupParts
