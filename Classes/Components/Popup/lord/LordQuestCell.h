#pragma once

#include "engine/draw/Sprite.h"

class Value;

/// One quest in the grid of a chapter. A locked one keeps its name and reward to itself.
class LordQuestCell : public Sprite {
public:
    enum class Type : int { Locked = 0, Current = 1, Done = 2 };
    static RefPtr<LordQuestCell> createWithType(Type type, int number, const Value& step, std::string_view name);

private:
    bool initWithType(Type type, int number, const Value& step, std::string_view name);
};
