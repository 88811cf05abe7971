#pragma once

#include "Classes/battle/units/Conditions.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <cstdint>
#include <string_view>

class CBattleUnit;
class Node;
class Sprite;

/// What tells the player how a unit fares: its bar, the icons of its conditions, numbers and marks.
class UnitGauge : public Ref {
public:
    /// For a unit that has its body. Heroes and gates take their size from their bar.
    explicit UnitGauge(CBattleUnit* unit);
    ~UnitGauge() override;

    /// Of the unit's children.
    static constexpr int barTag = 100, fillTag = 101, iconsTag = 102;
    /// Of numbers and their marks, which lie on the field.
    static constexpr int numberTag = 77;

    /// After its hit points have changed.
    void setHpGage();
    /// The first two that have an icon. Cheap while they stay the same.
    void showConditions(const Conditions& conditions);

    enum class Number { Damage, Healing };
    void ActDamage(int64_t value, Number number);
    /// The next damage number of an enemy says so.
    void noteCritical() { isCritical_ = true; }
    /// It has dodged.
    void ActDog();
    /// A ring at its feet as it strikes.
    void SetHitAction();

private:
    void initHpGage();
    void makeRoomForNumber();
    void drawVerdict(std::string_view picture, Vec2 place);
    void popWord(std::string_view picture, float partOfHeight);

    WeakPtr<CBattleUnit> unit_;
    RefPtr<Sprite> bar_;
    RefPtr<Sprite> fill_;
    std::string_view fillPicture_;
    RefPtr<Sprite> ring_;
    RefPtr<Node> icons_;
    std::array<ConditionType, 2> shownIcons_{};
    struct ShownNumber {
        WeakPtr<Node> node;
        float lift = 0;  // for each newer one
    };
    std::vector<ShownNumber> numbers_;
    bool isCritical_ = false;
};
