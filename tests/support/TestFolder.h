#pragma once

#include <string>
#include <string_view>

/// A folder for one test, empty at its start and gone after it.
class TestFolder {
public:
    TestFolder();
    ~TestFolder();
    TestFolder(const TestFolder&) = delete;
    TestFolder& operator=(const TestFolder&) = delete;

    /// With a slash at its end.
    const std::string& path() const { return path_; }
    std::string operator/(std::string_view name) const { return path_ + std::string(name); }

    /// Writes a file, with the folders above it, and answers its full path.
    std::string write(std::string_view name, std::string_view content) const;

private:
    std::string path_;
};
