#include "Classes/common/Singleton.h"

#include <vector>

/// What ends each of them, the youngest last.
static std::vector<void (*)()>& enlisted() {
    static auto& all = *new std::vector<void (*)()>();
    return all;
}

void Singletons::enlist(void (*destroy)()) {
    std::erase(enlisted(), destroy);
    enlisted().push_back(destroy);
}

void Singletons::resetAll() {
    // The end of one may ask for another, which is then made anew.
    while (!enlisted().empty()) {
        auto destroy = enlisted().back();
        enlisted().pop_back();
        destroy();
        Ref::releaseUnowned();
    }
}
