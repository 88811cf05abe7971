#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <cstdint>
#include <string_view>

class Node;
class TextWidget;
class Widget;

// What screens do to the parts of their layouts, which are found by name.

inline constexpr Color3 inactiveGrey{100, 100, 100};

/// A layout on its screen; an empty node when it is missing.
Node* addLayout(Node* screen, std::string_view layout);
/// Answers the part that shows the text.
TextWidget* showText(Node* root, std::string_view name, std::string_view text);
/// "12,000".
TextWidget* showNumber(Node* root, std::string_view name, int64_t number);
/// A button that clicks audibly, and then acts.
void bindButton(Node* root, std::string_view name, Callback<void()> action);
/// An inactive button is grey and takes no touches.
void setButtonActive(Widget* button, bool isActive);
