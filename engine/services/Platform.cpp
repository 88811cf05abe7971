#include "engine/services/Platform.h"

#include <string>
#include <utility>

namespace {

/// Never destroyed, like everything that the game may ask until its very end.
Platform::Functions& functions() {
    static auto& functions = *new Platform::Functions();
    return functions;
}

}  // namespace

bool Platform::openAddress(std::string_view address) {
    return functions().openAddress && functions().openAddress(address);
}

std::string Platform::clipboard() { return functions().clipboard ? functions().clipboard() : ""; }

void Platform::install(Functions installed) { functions() = std::move(installed); }
