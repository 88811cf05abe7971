#include "device/JavaText.h"

#include "engine/data/Utf.h"

#include <vector>

// Java's own UTF-8 functions speak a dialect in which zeros and emoji look different, hence the way over UTF-16.

std::string fromJava(JNIEnv* env, jstring text) {
    if (!text) return "";
    std::vector<jchar> units(static_cast<size_t>(env->GetStringLength(text)));
    env->GetStringRegion(text, 0, static_cast<jsize>(units.size()), units.data());
    return Utf::fromUtf16(std::u16string(units.begin(), units.end()));
}

jstring toJava(JNIEnv* env, std::string_view text) {
    const std::u16string units = Utf::toUtf16(text);
    const std::vector<jchar> copy(units.begin(), units.end());
    return env->NewString(copy.data(), static_cast<jsize>(copy.size()));
}
