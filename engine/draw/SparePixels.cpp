#include "engine/draw/SparePixels.h"

#include <algorithm>
#include <mutex>

namespace {

using Pixels = std::vector<uint8_t>;

constexpr size_t smallest = 1 << 20;
constexpr size_t largest = 8 << 20;
constexpr size_t mostKept = 3;

struct Stock {
    std::mutex mutex;
    std::vector<Pixels> spare;  // the smallest first
};

/// Never destroyed: workers may still unpack while the program ends.
Stock& stock() {
    static auto& stock = *new Stock();
    return stock;
}

auto firstThatHolds(size_t bytes) { return std::ranges::lower_bound(stock().spare, bytes, {}, &Pixels::capacity); }

}  // namespace

Pixels SparePixels::take(size_t bytes) {
    Pixels pixels;
    if (bytes >= smallest) {
        std::lock_guard lock(stock().mutex);
        if (auto found = firstThatHolds(bytes); found != stock().spare.end()) {
            pixels = std::move(*found);
            stock().spare.erase(found);
        }
    }
    pixels.assign(bytes, 0);
    return pixels;
}

void SparePixels::giveBack(Pixels pixels) {
    if (pixels.capacity() < smallest || pixels.capacity() > largest) return;
    std::lock_guard lock(stock().mutex);
    const auto place = firstThatHolds(pixels.capacity());
    stock().spare.insert(place, std::move(pixels));
    if (stock().spare.size() > mostKept) stock().spare.erase(stock().spare.begin());
}
