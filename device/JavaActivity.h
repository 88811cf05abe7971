#pragma once

#include "device/Activity.h"

#include <jni.h>

/// The activity's class, slashes between its packages: the build setting ACTIVITY_CLASS.
extern const char kJNIPakage[];

/// Real calls into the activity's Java object, through the Java Native Interface. The engine thread must be one that
/// Java knows, as the app's view thread is.
class JavaActivity : public Activity {
public:
    /// To be made on a thread that Java called: only there does Java find the app's own classes.
    JavaActivity(JavaVM* machine, JNIEnv* env);
    ~JavaActivity() override;

    Value call(std::string_view method, Arguments arguments, Value::Kind result) override;
    void sendMessage(std::string_view name, std::string_view payload) override;

private:
    /// The calling thread's; none when there is nobody to call.
    JNIEnv* environment() const;

    JavaVM* machine_;
    jclass class_ = nullptr;
};
