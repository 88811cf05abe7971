// The functions that the activity declares as native. It calls from any thread; everything that it reports goes on to
// the engine thread.

#include "device/ActivityReports.h"
#include "device/JavaActivity.h"
#include "device/JavaNatives.h"
#include "device/JavaText.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

namespace {

using Reports = ActivityReports;

template <class... Parameters, class... Arguments>
void report(void (Reports::*function)(Parameters...), Arguments... arguments) {
    Director::runLater(unowned([=] { (Reports::current().*function)(arguments...); }));
}

/// Notes a yes or no in the game's settings, on the disk when it returns: the app may end while the player is in a
/// store. Before the game has its data folder, it waits for that. When a purchase in the publisher's store begins,
/// "isPurchasingDasQuin" has to be set; the game clears it after the delivery.
void JNICALL storeSetting(JNIEnv* env, jobject, jstring key, jboolean value) {
    Settings::save(fromJava(env, key), value == JNI_TRUE);
}

/// Only an activity with the publisher's store declares it.
void offerStoreSetting(JNIEnv* env) {
    const JNINativeMethod method{const_cast<char*>("storeSetting"), const_cast<char*>("(Ljava/lang/String;Z)V"),
                                 reinterpret_cast<void*>(&storeSetting)};
    if (const jclass activity = env->FindClass(kJNIPakage)) env->RegisterNatives(activity, &method, 1);
    env->ExceptionClear();
}

}  // namespace

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
    void* env = nullptr;
    if (machine->GetEnv(&env, JNI_VERSION_1_6) != JNI_OK) return JNI_ERR;
    Activity::use(std::make_unique<JavaActivity>(machine, static_cast<JNIEnv*>(env)));
    offerStoreSetting(static_cast<JNIEnv*>(env));
    return JNI_VERSION_1_6;
}

NATIVE(afterLogin)(JNIEnv*, jobject) { report(&Reports::afterLogin); }
NATIVE(loginFailed)(JNIEnv*, jobject) { report(&Reports::loginFailed); }
NATIVE(afterLogout)(JNIEnv*, jobject) { report(&Reports::afterLogout); }
NATIVE(afterDasQuinLogin)(JNIEnv*, jobject) { report(&Reports::afterDasQuinLogin); }
NATIVE(afterUCLogin)(JNIEnv*, jobject) { report(&Reports::afterUCLogin); }

NATIVE_ANSWERING(jstring, getKey)(JNIEnv* env, jobject) { return toJava(env, Reports::getKey()); }
NATIVE(initIapPrice)(JNIEnv*, jobject) { report(&Reports::initIapPrice); }
NATIVE(setIapPrice)(JNIEnv* env, jobject, jstring product, jstring price) {
    report(&Reports::setIapPrice, fromJava(env, product), fromJava(env, price));
}
NATIVE(reqIapAuth)
(JNIEnv* env, jobject, jstring key, jstring receipt, jstring signature, jstring product, jstring order) {
    report(&Reports::reqIapAuth, fromJava(env, key), fromJava(env, receipt), fromJava(env, signature),
           fromJava(env, product), fromJava(env, order));
}
NATIVE(setReceiptData)(JNIEnv* env, jobject, jstring receipt) {
    report(&Reports::setReceiptData, fromJava(env, receipt));
}
NATIVE(afterBuy)(JNIEnv* env, jobject, jstring product, jstring appId, jstring signData, jstring transaction) {
    report(&Reports::afterBuy, fromJava(env, product), fromJava(env, appId), fromJava(env, signData),
           fromJava(env, transaction));
}
// An activity may hand over two more values, which nobody uses.
NATIVE(payProduct)(JNIEnv*, jobject, jint step) { report(&Reports::payProduct, step); }
NATIVE(afterDasQuinIAPBuy)(JNIEnv*, jobject) { report(&Reports::afterDasQuinIAPBuy); }
NATIVE(afterUCIAPBuy)(JNIEnv*, jobject) { report(&Reports::afterUCIAPBuy); }
NATIVE(iapError)(JNIEnv*, jobject) { report(&Reports::iapError); }
NATIVE(remainPopup)(JNIEnv*, jobject) { report(&Reports::remainPopup); }
NATIVE(iapFail)(JNIEnv*, jobject) { report(&Reports::iapFail); }

NATIVE(closeNoticePopup)(JNIEnv*, jobject) { report(&Reports::closeNoticePopup); }
NATIVE(setPopupAction)(JNIEnv* env, jobject, jstring action) {
    report(&Reports::setPopupAction, fromJava(env, action));
}
NATIVE(permissionAlert)(JNIEnv*, jobject) { report(&Reports::permissionAlert); }
NATIVE(startIntro)(JNIEnv*, jobject) { report(&Reports::startIntro); }
NATIVE(reconnectNetwork)(JNIEnv*, jobject, jint reason) { report(&Reports::reconnectNetwork, reason); }
NATIVE(sendDeviceMessage)(JNIEnv* env, jobject, jstring message) {
    report(&Reports::sendDeviceMessage, fromJava(env, message));
}
