#pragma once

#include <string>

/// A folder of the game's files for the length of a test, filled with sounds and films made on the spot.
class MediaFiles {
public:
    MediaFiles();
    ~MediaFiles();

    /// Runs the ffmpeg program with these arguments; "FOLDER" in them is the folder.
    void make(std::string arguments) const;
    void write(const std::string& name, const std::string& content) const;
    std::string path(const std::string& name) const { return folder_ + name; }

private:
    std::string folder_;
};
