/*
 * Notes a sheet only when addSheet has succeeded, so one that was there already stays loaded; a
 * second unload finds an empty list.
 */
#include "Classes/common/drawing/BorrowedSheets.h"

#include "Classes/common/drawing/PictureCaches.h"
#include "engine/draw/Pictures.h"

void BorrowedSheets::load(std::initializer_list<std::string_view> sheets) {
    for (std::string_view sheet : sheets)
        if (!Pictures::hasSheet(sheet) && Pictures::addSheet(sheet)) loaded_.emplace_back(sheet);
}

void BorrowedSheets::unload() {
    for (const std::string& sheet : loaded_) removePlistCache(sheet);
    loaded_.clear();
}
