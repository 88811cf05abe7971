#pragma once

#include "resources/builder/Painter.h"

#include <string_view>

/// Draws one of the figures that fight as it stands, with its feet at a place: so cards and faces show who comes.
/// `skin` is "01" and so on, "" for the first. False when there is no such figure. Works on any thread.
bool paintFigure(Painter& painter, std::string_view name, std::string_view skin, double x, double y, double scale);

/// Changes whenever a figure's look may have changed.
const std::string& figureIngredients();
