#pragma once

#include "engine/draw/Texture.h"
#include "engine/services/Files.h"

#include <atomic>
#include <chrono>
#include <future>

/// As `Image::measure`, without reading all of the file if it is a PNG.
Size measurePicture(const Files::HeldFile& file);

/// A picture file on its way to pixels: by a worker, or by whoever needs them before a worker has begun.
class Texture::Unpacking {
public:
    explicit Unpacking(std::string_view file) : Unpacking(Files::HeldFile(file)) {}
    explicit Unpacking(Files::HeldFile file);

    bool isAskedFor = false;

    void run();
    /// Waits for a worker, but no longer than that.
    bool isDoneBy(std::chrono::steady_clock::time_point end) const;
    /// Once.
    Image take();

private:
    std::packaged_task<Image()> unpack_;
    std::future<Image> image_;
    std::atomic<bool> hasBegun_ = false;
};
