#pragma once

#include "Classes/common/drawing/Place.h"
#include "engine/base/Callback.h"
#include "engine/draw/Renderer.h"

#include <string_view>
#include <vector>

class CEquipItem;
class Node;
class Skeleton;
class TimedAction;

// Moving figures: heroes, armies and the effects of battles. A figure is called by the name of its files. Where there
// are none the answer is none, nothing is added, and what is asked of that figure does nothing. -1 as x or y is the
// middle of the parent.
//
//     Skeleton* hero = drawSkeleton(stage, "HeroUnit01", center, 20, 1, 5);
//     setHeroSkin(hero, level);
//     setEquipBaseItem(hero, heroId);

// ---- On the screen

/// Stands with its feet at the place and looks to the other side than it was drawn; a skew of (0, 0) turns it back.
Skeleton* drawSkeleton(Node* parent, std::string_view name, int x, int y, int z, int tag);
/// The same for a figure whose data stays loaded when the scenes change.
Skeleton* drawSkeletonFile(Node* parent, std::string_view name, int x, int y, int z, int tag);
/// The same without a parent, as it was drawn and standing still.
RefPtr<Skeleton> getSkeleton(std::string_view name);

/// The usual end of an effect.
void removeNode(Node* node);
enum class Loop { No, Yes };
/// A figure that plays one animation and then removes itself.
struct FigureEffect {
    std::string_view figure;
    std::string_view animation;
    Blend blend = Blend::normal();
    float seconds = 0;  // 0: as long as the animation
    Loop loop = Loop::No;
    int z = frontZ;
    int tag = 0;
    float scale = 1;
    /// What becomes of it then; without it, the figure stays.
    Callback<void(Node*)> done = removeNode;
};
///     drawSkeletonAction(&victim, {center, 35}, {.figure = "effect_debuff", .animation = "loop", .seconds = 3});
Skeleton* drawSkeletonAction(Node* parent, Vec2 place, const FigureEffect& effect);
/// Plays another animation once, after a delay.
void drawNextAction(Node* figure, float delay, std::string_view animation);

/// Where a figure's feet lie in what is seen of it, as an anchor, and how large that is, with a margin of 4 points. It
/// draws the figure for that.
void getSkeletonAnchorPointAndContentSize(Skeleton* figure, Vec2& anchor, Size& size);

// ---- What it wears

/// Heroes have four skins, 1 to 4, and grow into them.
int getHeroSkin(int level);
/// The picture of a hero's face, by which players are shown as well; one without a hero has the first one's.
std::string heroFace(int heroId, int level);
void setHeroSkin(Skeleton* hero, int level);
/// The skin of a grade, counted from 0, or the first that the army has.
void setArmySkin(Skeleton* army, int grade);
/// The weapon that a hero has by himself.
void setEquipBaseItem(Skeleton* hero, int heroId);
/// The weapon that he was given. False when the item is no weapon or anything is missing.
bool setEquipItemView(const CEquipItem* item, Skeleton* hero, int heroId);
/// What shines around an army with the weapon that was made for it alone.
void drawWeaponAura(Skeleton* army, int armyId);

// ---- Its slots. Nothing happens when the figure has no such slot.

/// Another of its own pictures.
void changeSlot(Skeleton* figure, std::string_view slot, std::string_view attachment);
void addSlotSkeleton(Skeleton* figure, std::string_view slot, Skeleton* child);
/// A light that goes through the pictures 01 to `count` - 1. The picture is named with its number: "glow01.png".
void addSlotAnimate(Skeleton* figure, std::string_view slot, std::string_view picture, int count);

// ---- Pictures one after the other, once
// They are called by their base and a number of two digits, from `first` to `end` - 1. Missing ones are skipped.

/// Of loaded sheets.
RefPtr<TimedAction> getAnimate(std::string_view base, int first, int end, float secondsEach);
/// Of sheets or of files.
RefPtr<TimedAction> getAnimateFile(std::string_view base, int first, int end, float secondsEach);
RefPtr<TimedAction> getAnimateVectorFile(std::string_view base, const std::vector<int>& numbers, float secondsEach);
