/*
 * Makes the one platform object at its first use and keeps it by a counted reference; its
 * operations only report themselves as not built.
 */
#include "Classes/common/CPlatform.h"

#include "Classes/common/Later.h"

CPlatform* CPlatform::getInstance() {
    static RefPtr<CPlatform> instance(new CPlatform());
    return instance;
}
void CPlatform::viewIndicate(std::string_view) { notBuiltYet(); }
void CPlatform::hideIndicate() { notBuiltYet(); }
void CPlatform::viewDownloadBar() { notBuiltYet(); }
void CPlatform::progressDownloadBar(int, std::string_view) { notBuiltYet(); }
void CPlatform::removeDownloadBar() { notBuiltYet(); }
