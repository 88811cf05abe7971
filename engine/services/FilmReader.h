#pragma once

#include "engine/draw/Texture.h"

#include <memory>
#include <string>
#include <vector>

/// Decodes the pictures of a film from one moment on. For worker threads, one at a time.
class FilmReader {
public:
    struct Picture {
        double start = 0;  // seconds
        Image image;
    };
    struct Part {
        std::vector<Picture> pictures;
        bool readable = true;
        /// No picture follows.
        bool last = false;
        /// Of the whole film, in seconds.
        double length = 0;
    };

    FilmReader(std::string file, double start);
    ~FilmReader();

    /// The next pictures, at most `count`. Those that are over at `now` are left out.
    Part read(int count, double now);
    /// Pictures that have been shown, for the next ones: fresh memory takes longer than decoding.
    void reuse(std::vector<Image> shown);

private:
    struct Decoder;

    std::string file_;
    double start_;
    std::unique_ptr<Decoder> decoder_;
    std::vector<Image> spare_;
};
