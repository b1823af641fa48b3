/*
 * Opens the Android share panel through OlvexAndroidNative. The overload for a list joins its
 * texts and calls the other without a picture; that one reports the share to AppsFlyerProvider,
 * opens the panel and then raises FalseBackFromBackgroundEvent.
 */
#include "pluginmanager/services/AndroidSharingProvider.h"

#include "pluginmanager/common/OlvexAndroidNative.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/services/AppsFlyerProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidSharingProvider) {
    c.Base<Component>();
}

void AndroidSharingProvider::Initialize(Handle<SceneObject> parent) {
    PMLogger::Info("Start initializaing sharing");
    if (parent) Object().SetParent(parent, false);
    PMLogger::Info("End initializaing sharing");
}

void AndroidSharingProvider::OpenSharePanel(const Texts& items, const std::string& mailTitle) {
    std::string text;
    // Nothing is put between the items: "a" and "b" become "ab", and an empty list gives an empty
    // message.
    for (const std::string& item : items) text += item;
    OpenSharePanel(text, nullptr, mailTitle);
}

void AndroidSharingProvider::OpenSharePanel(const std::string& message, Handle<Texture> picture,
                                            const std::string& mailTitle) {
    AppsFlyerProvider::TrackShare();
    OlvexAndroidNative::Instance()->OpenSharePanel(message, mailTitle, Ref<Texture>(picture.Get()),
                                                   "Sharing");
    FalseBackFromBackgroundEvent.Raise();
}

} // namespace PM
