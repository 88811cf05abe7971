#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Sheets for something that is shown over other screens: it unloads only those that weren't loaded before it came.
class BorrowedSheets {
public:
    void load(std::initializer_list<std::string_view> sheets);
    void unload();

private:
    std::vector<std::string> loaded_;
};
