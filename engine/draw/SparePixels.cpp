#include "engine/draw/SparePixels.h"

#include <algorithm>
#include <mutex>

namespace {

using Pixels = std::vector<uint8_t>;

/// Smaller pieces the system's memory keeps for the next one by itself.
constexpr size_t smallest = 1 << 17;
constexpr size_t largest = 8 << 20;
constexpr size_t mostKept = 16 << 20;

struct Stock {
    std::mutex mutex;
    std::vector<Pixels> spare;  // the smallest first
    size_t bytes = 0;

    Pixels remove(std::vector<Pixels>::iterator place) {
        Pixels pixels = std::move(*place);
        spare.erase(place);
        bytes -= pixels.capacity();
        return pixels;
    }
};

/// Never destroyed: workers may still unpack while the program ends.
Stock& stock() {
    static auto& stock = *new Stock();
    return stock;
}

auto firstThatHolds(size_t bytes) { return std::ranges::lower_bound(stock().spare, bytes, {}, &Pixels::capacity); }

}  // namespace

std::vector<uint8_t> SparePixels::take(size_t bytes) {
    Pixels pixels;
    if (bytes >= smallest) {
        std::lock_guard lock(stock().mutex);
        // A picture may keep it for long, so it must not be much larger.
        auto found = firstThatHolds(bytes);
        if (found != stock().spare.end() && found->capacity() <= bytes * 2) pixels = stock().remove(found);
    }
    pixels.resize(bytes);
    return pixels;
}

void SparePixels::giveBack(std::vector<uint8_t> pixels) {
    const size_t bytes = pixels.capacity();
    if (bytes < smallest || bytes > largest) return;
    std::lock_guard lock(stock().mutex);
    stock().spare.insert(firstThatHolds(bytes), std::move(pixels));
    stock().bytes += bytes;
    while (stock().bytes > mostKept) stock().remove(stock().spare.begin());
}
