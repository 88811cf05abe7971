/*
 * Calls the methods of the Java activity through JNI. The kinds of the arguments and of the wanted
 * answer make up the descriptor by which a method is found, so they must match its Java
 * declaration exactly. The class is looked up once and kept, while the activity object and the
 * method are fetched anew for each call. Whatever fails in Java is cleared here and ends as an
 * empty value, so no exception stays pending for the next JNI call.
 */
#include "device/JavaActivity.h"

#include "device/JavaText.h"
#include "engine/base/Log.h"

#include <array>
#include <string>

// `FindClass` wants the name with slashes, as in "java/lang/String".
const char kJNIPakage[] = ACTIVITY_CLASS;

namespace {

/// Gives back every local reference that was made during its life.
class LocalReferences {
public:
    // Without a frame, local references would pile up on a thread that runs on for long without
    // returning to Java. 16 is the room asked for, not a limit.
    explicit LocalReferences(JNIEnv* env) : env_(env) { env->PushLocalFrame(16); }
    // Null carries no reference out of the frame, so a Java text has to be turned into a C++ one
    // before this.
    ~LocalReferences() { env_->PopLocalFrame(nullptr); }
    LocalReferences(const LocalReferences&) = delete;
    LocalReferences& operator=(const LocalReferences&) = delete;

private:
    JNIEnv* env_;
};

/// Answers whether Java has thrown something, and forgets it.
bool hasThrown(JNIEnv* env) {
    // While an exception is pending, hardly any JNI function may be called, so this has to follow
    // each step that can throw.
    if (!env->ExceptionCheck()) return false;
    env->ExceptionClear();
    return true;
}

/// What Java calls the kind of an argument or answer.
std::string_view javaType(Value::Kind kind) {
    switch (kind) {
        case Value::Kind::None:
            return "V";
        case Value::Kind::Bool:
            return "Z";
        case Value::Kind::Int:
            return "I";
        case Value::Kind::Int64:
            return "J";
        default:
            return "Ljava/lang/String;";
    }
}

// A text and an int without an answer make "(Ljava/lang/String;I)V".
std::string descriptor(Activity::Arguments arguments, Value::Kind result) {
    std::string text = "(";
    for (const Value& argument : arguments) text += javaType(argument.kind());
    text += ")";
    return text += javaType(result);
}

/// Only these calls say in the log that they could not be made.
struct Complaint {
    std::string_view descriptor;
    std::string_view withoutActivity;
    std::string_view withoutMethod;
};
constexpr Complaint complaints[] = {
    {"(Ljava/lang/String;I)V", "Void_Int_String_Method -> no 1", "Void_Int_String_Method -> no 2"},
    {"(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", "no activityObj", "no method"},
    {"(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", "no activityObj", "no method"},
};

// The reason is a pointer to one of the two message members. A descriptor that isn't in the table
// logs nothing.
void complain(std::string_view descriptor, std::string_view Complaint::*reason) {
    for (const Complaint& complaint : complaints)
        if (complaint.descriptor == descriptor) logText(complaint.*reason);
}

jobject activityObject(JNIEnv* env, jclass activityClass) {
    const jmethodID method = env->GetStaticMethodID(activityClass, "getJavaActivity", "()Ljava/lang/Object;");
    const jobject activity = method ? env->CallStaticObjectMethod(activityClass, method) : nullptr;
    // A missing method leaves an exception too, so this is asked even when nothing was called. The
    // activity is a local reference and lives only as long as the caller's frame.
    return hasThrown(env) ? nullptr : activity;
}

Value callMethod(JNIEnv* env, jobject activity, jmethodID method, const jvalue* arguments, Value::Kind result) {
    switch (result) {
        case Value::Kind::Bool:
            return env->CallBooleanMethodA(activity, method, arguments) == JNI_TRUE;
        case Value::Kind::Int:
            return static_cast<int32_t>(env->CallIntMethodA(activity, method, arguments));
        case Value::Kind::Int64:
            return static_cast<int64_t>(env->CallLongMethodA(activity, method, arguments));
        case Value::Kind::Text: {
            const jobject text = env->CallObjectMethodA(activity, method, arguments);
            // After an exception the text must not be touched. The exception is left pending, for
            // `call` to notice and clear.
            return env->ExceptionCheck() ? Value() : Value(fromJava(env, static_cast<jstring>(text)));
        }
        default:
            env->CallVoidMethodA(activity, method, arguments);
            return {};
    }
}

}  // namespace

// Has to run where Java's class loader knows the app's classes: on a thread that native code has
// attached itself, `FindClass` sees only those of the system.
JavaActivity::JavaActivity(JavaVM* machine, JNIEnv* env) : machine_(machine) {
    const jclass found = env->FindClass(kJNIPakage);
    if (hasThrown(env)) {
        logLine("The app has no activity %s", kJNIPakage);
        return;
    }
    // A local reference ends with the native call that made it and is valid on one thread only;
    // the class is needed for longer.
    class_ = static_cast<jclass>(env->NewGlobalRef(found));
    env->DeleteLocalRef(found);
}

JavaActivity::~JavaActivity() {
    if (JNIEnv* env = environment()) env->DeleteGlobalRef(class_);
}

// An environment belongs to a single thread, so the machine is kept and asked for the current one
// each time. Null also stands for a missing class, which gives the callers just one thing to
// check.
JNIEnv* JavaActivity::environment() const {
    void* env = nullptr;
    const bool known = machine_->GetEnv(&env, JNI_VERSION_1_6) == JNI_OK;
    expect(known, "The activity was called from a thread that Java doesn't know");
    return class_ ? static_cast<JNIEnv*>(env) : nullptr;
}

Value JavaActivity::call(std::string_view method, Arguments arguments, Value::Kind result) {
    const std::string signature = descriptor(arguments, result);
    JNIEnv* env = environment();
    if (!env) {
        complain(signature, &Complaint::withoutActivity);
        return {};
    }

    // Comes before the first reference and lasts until the answer has been converted.
    LocalReferences references(env);
    const jobject activity = activityObject(env, class_);
    if (!activity) {
        complain(signature, &Complaint::withoutActivity);
        return {};
    }
    // The name is copied because JNI needs a text that ends in a zero, which a view doesn't
    // promise.
    const jmethodID id = env->GetMethodID(class_, std::string(method).c_str(), signature.c_str());
    if (hasThrown(env)) {
        complain(signature, &Complaint::withoutMethod);
        return {};
    }

    std::array<jvalue, 4> values{};
    size_t count = 0;
    for (const Value& argument : arguments) {
        // There is room for four arguments; a fifth makes `at` throw instead of writing past the
        // end.
        jvalue& value = values.at(count++);
        if (argument.isText())
            value.l = toJava(env, argument.text());
        else
            value.i = argument.toInt();
    }
    Value answer = callMethod(env, activity, id, values.data(), result);
    // After an exception the answer means nothing, so it is thrown away.
    if (!hasThrown(env)) return answer;
    logLine("The activity's %s has failed", method);
    return {};
}

void JavaActivity::sendMessage(std::string_view name, std::string_view payload) {
    JNIEnv* env = environment();
    if (!env) return;
    LocalReferences references(env);
    // The message's name is that of a static Java method, so no activity object is needed. If the
    // class lacks it, the message is dropped without a word in the log.
    const jmethodID id = env->GetStaticMethodID(class_, std::string(name).c_str(), "(Ljava/lang/String;)V");
    if (hasThrown(env)) return;
    env->CallStaticVoidMethod(class_, id, toJava(env, payload));
    if (hasThrown(env)) logLine("The activity's %s has failed", name);
}
