#include "Classes/common/texts/GameNumbers.h"

#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/data/Value.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace {

/// `Value` cuts to whole numbers and knows what to do with those that are too large.
int whole(double number) { return Value(number).toInt(); }

float share(int64_t value, int64_t percent) {
    return static_cast<float>(static_cast<double>(value) * static_cast<double>(percent)) / 100.0f;
}

struct PricePoint {
    int amount;
    int price;
};

/// A price that grows in straight lines from point to point. Each unit of cash buys a whole number, so a line may end
/// a little above the next point's price.
struct PriceCurve {
    std::span<const PricePoint> points;
    int stepAbove;  // what a unit of cash buys above the last point
    int top;        // the largest amount with a price of its own; larger ones are paid in portions of it

    int price(int amount) const {
        if (amount < 1) return 0;
        if (amount > top) return price(amount % top) + amount / top * price(top);
        if (amount <= points.front().amount) return points.front().price;
        for (size_t i = 1; i < points.size(); ++i) {
            auto [from, to] = std::pair(points[i - 1], points[i]);
            if (amount <= to.amount)
                return from.price + (amount - from.amount) / ((to.amount - from.amount) / (to.price - from.price));
        }
        return points.back().price + (amount - points.back().amount) / stepAbove;
    }
};

constexpr PricePoint resourcePoints[] = {{100, 1}, {1'000, 5}, {10'000, 35}, {100'000, 245}, {1'000'000, 1'715}};
constexpr PriceCurve resourcePrices{resourcePoints, 874, 2'470'000};

constexpr PricePoint timePoints[] = {{60, 10}, {3'600, 150}, {86'400, 1'800}};
constexpr PriceCurve timePrices{timePoints, 115, 1'000'000};

}  // namespace

int _percent(int base, int value) { return _percenti64(base, value); }
int _percenti64(int64_t base, int64_t value) { return static_cast<int>(_percentf(base, value)); }

float _percentf(int64_t base, int64_t value) {
    if (base < value) return 100;
    return value <= 0 ? 0 : static_cast<float>(value) / static_cast<float>(base) * 100.0f;
}

int _section(int value, int percent) { return whole(share(value, percent)); }
int64_t _sectioni64(int64_t value, int percent) { return Value(share(value, percent)).toInt64(); }

float _sectionf(int64_t value, int64_t percent) {
    float result = share(value, percent);
    return result - std::trunc(result) > 0.5f ? result + 1 : result;
}

int saturated(int64_t number) { return static_cast<int>(std::clamp<int64_t>(number, INT32_MIN, INT32_MAX)); }

std::string CommaNumber(int64_t number, std::string_view prefix) { return formatted("%s%'d", prefix, number); }

int doCalcResToSsen(int amount) { return resourcePrices.price(amount); }
int doTimeToSsen(int seconds) { return timePrices.price(seconds); }

int calTimeToSSEN(int length, int passed) {
    int remaining = length - passed;
    return remaining < 4 ? 0 : doTimeToSsen(remaining);
}

int getRand(int upper, int lower) {
    int count = upper - lower;
    return count < 1 ? 0 : count - Random::below(count);
}

Vec2 getRandPoint(Vec2 centre, int size) {
    double angle = Random::below(360) * (3.14159 / 180);
    int radius = size / 4;
    return {static_cast<float>(centre.x + radius * std::sin(angle)),
            static_cast<float>(centre.y + static_cast<float>(size / 2) + radius * std::cos(angle))};
}

float getAngle(Vec2 from, Vec2 to) {
    Vec2 way = to - from;
    // Screens tell directions apart by whole degrees, and this pi puts a right angle safely above 90.
    double angle = std::atan2(static_cast<int>(way.x), static_cast<int>(way.y)) * 180 / 3.1415;
    return static_cast<float>(angle < 0 ? angle + 360 : angle);
}

int getRankTropy(double fraction) {
    if (!(fraction > 0)) return 0;  // also what is no number at all
    constexpr double lastOfTrophy[] = {0.1, 0.2, 0.4, 0.6, 0.8};
    auto place = std::ranges::lower_bound(lastOfTrophy, fraction) - std::begin(lastOfTrophy);
    return 5 - static_cast<int>(place);
}

BattlePoints getBattlePoint(int64_t own, int64_t opponent) {
    constexpr int least = 15;
    constexpr int mostWon = 100;
    double ahead = static_cast<double>(opponent) - static_cast<double>(own);
    BattlePoints points{.won = ahead > 0 ? whole(ahead * 0.08 + 15.0) : least,
                        .lost = std::max(whole((3000 - ahead) * 0.006), least)};

    // Who has many points already wins fewer.
    if (own >= 3000)
        points.won = whole(points.won * 0.5);
    else if (own >= 2000)
        points.won = whole(points.won * 0.75);
    points.won = std::min(points.won, mostWon);
    return points;
}

int getWallSlotCount(int level) { return std::clamp(level / 5, 0, 3); }

int getCrestRankToType(int civil, int rank) {
    constexpr int types[][3] = {{4, 5, 6}, {8, 9, 10}, {12, 13, 14}, {7, 7, 7}, {11, 11, 11}, {15, 15, 15}};
    return types[rank < 0 || rank > 5 ? 0 : rank][std::clamp(civil, 1, 3) - 1];
}
