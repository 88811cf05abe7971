#pragma once

#include "Classes/battle/BattleTypes.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Place.h"

#include <algorithm>
#include <string>

class CBattleUnit;
class Sprite;
class kelMorBattleScene;

/// Looking where this side looks; figures are drawn looking to the left.
Skeleton* drawSkeletonAction(Node* parent, Vec2 place, Side side, const FigureEffect& effect);
/// On the field where the unit stands, looking where its side looks.
Skeleton* playAt(const CBattleUnit& unit, const FigureEffect& effect);
/// Lets an effect go on with a loop, and end with a third animation after so many seconds from its start.
void loopThenEnd(Skeleton* effect, std::string_view loop, std::string_view end = {}, float endAfter = 0);

/// A second figure that a unit's skeleton carries, and that loops what the unit does.
enum class Restart { Always, OnChange };
void loopAddOn(CBattleUnit& unit, const FigureEffect& effect, Restart restart);

/// Numbered pictures from 1 to `last`.
struct Flash {
    std::string_view prefix;
    int last = 0;

    /// The first picture alone.
    Sprite* draw(Node* parent, const Place& place) const;
    RefPtr<TimedAction> frames() const;
    /// Plays them once and removes itself.
    Sprite* play(Node* parent, const Place& place) const;
};

/// The armies that have a certain effect.
template <size_t Count>
struct ArmyIds {
    int ids[Count];

    constexpr bool has(int armyId) const { return std::ranges::find(ids, armyId) != std::end(ids); }
};
template <class... Ids>
ArmyIds(Ids...) -> ArmyIds<sizeof...(Ids)>;

/// "WarUnit060_hit", "HeroUnit02_effect".
std::string armyFigure(int armyId, std::string_view layer);
std::string heroFigure(int heroId, std::string_view layer);
/// "sk01".
std::string skillAnimation(int skillNumber);

/// Around what is seen of a unit; nothing for one whose death is over.
Size figureSize(const CBattleUnit& unit);

/// A shake of the map.
struct Quake {
    int strengthX = 0;
    int strengthY = 0;
    float seconds = 0;
    float delay = 0;
};
void shakeMap(const kelMorBattleScene& scene, const Quake& quake);
