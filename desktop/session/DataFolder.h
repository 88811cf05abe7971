#pragma once

#include <string>

/// Where one game keeps its settings, its downloads and its server's account. No other game can have it meanwhile.
class DataFolder {
public:
    /// Makes it if need be; without a path, one that ends with this object. Throws a `std::runtime_error` that says
    /// why it can't be used.
    explicit DataFolder(const std::string& path);
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;
    DataFolder& operator=(const DataFolder&) = delete;

    /// From the root, without a slash at its end.
    const std::string& path() const { return path_; }
    bool isTemporary() const { return isTemporary_; }

private:
    const bool isTemporary_;
    const std::string path_;
    int lock_ = -1;
};
