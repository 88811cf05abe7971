#pragma once

#include <string_view>

/// Banners that say what has been completed, one at a time and above every scene.
class CCompleteToastManager {
public:
    static CCompleteToastManager* getInstance();
    void showMessage(std::string_view title, std::string_view message);
};
