#pragma once

#include <jni.h>
#include <string>
#include <string_view>

/// Texts between the game and Java, any character included.
std::string fromJava(JNIEnv* env, jstring text);
/// A local reference.
jstring toJava(JNIEnv* env, std::string_view text);
