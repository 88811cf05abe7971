#pragma once

#include <jni.h>

// Java finds the functions that the activity declares as native by their names, so the activity's class is part of
// them.
#define JOINED(prefix, method) prefix##method
#define NATIVE_NAME(prefix, method) JOINED(prefix, method)
#define NATIVE_ANSWERING(Answer, method) extern "C" JNIEXPORT Answer JNICALL NATIVE_NAME(ACTIVITY_NATIVES, method)
#define NATIVE(method) NATIVE_ANSWERING(void, method)
