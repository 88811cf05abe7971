#pragma once

#include "Classes/data/tables/TableIds.h"
#include "engine/base/Geometry.h"

#include <array>
#include <string_view>

// What a new player can choose from.

struct StartingHero {
    int id;
    Vec2 portraitPlace;
    int captionShift;  // from the portrait's middle
    std::string_view confirmationPicture;
};

struct CivilCard {
    int civil;
    std::string_view picture;
    std::string_view suffix;  // of its pop-up's pictures
    float x;                  // from the middle of the screen
    float flightSeconds;
    std::array<StartingHero, 2> heroes;
};

/// The first lies in front at the beginning, and is the last to arrive.
// clang-format off
inline constexpr std::array<CivilCard, 3> civilCards{{
    {Civil::Europe, "europe.png", "eu", 0, 0.35f,
     {{{2, {274, 282}, 0, "ui_s_europe01.png"}, {4, {1025, 278}, 0, "ui_s_europe02.png"}}}},
    {Civil::Asia, "asia.png", "as", -350, 0.3f,
     {{{5, {251, 291}, 35, "ui_s_asia01.png"}, {3, {993, 277}, 0, "ui_s_asia02.png"}}}},
    {Civil::America, "america.png", "am", 350, 0.3f,
     {{{1, {276, 295}, 0, "ui_s_america01.png"}, {6, {1006, 291}, -35, "ui_s_america02.png"}}}},
}};
// clang-format on
