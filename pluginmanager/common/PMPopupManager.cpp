/*
 * Each of the three described methods raises its own event and passes any text on unchanged.
 */
#include "pluginmanager/common/PMPopupManager.h"

namespace PM {

using namespace engine;

DESCRIBE(PMPopupManager) {
    c.Base<Component>();
    c.METHOD(NativePopupAction).METHOD(NativePromptAccept).METHOD(NativePromptCancel);
}

namespace {

Handle<PMPopupManager> lastPopupManager;

} // namespace

Handle<PMPopupManager> PMPopupManager::Instance() {
    return lastPopupManager;
}

void PMPopupManager::OnCreated() {
    // A newer component takes the older one's place in Instance, but listeners stay with the older
    // one, since the events are its members.
    lastPopupManager = this;
}

void PMPopupManager::NativePopupAction(const std::string& button) {
    NativePopupActionEvent.Raise(button);
}

void PMPopupManager::NativePromptAccept(const std::string& text) {
    NativePromptAcceptEvent.Raise(text);
}

void PMPopupManager::NativePromptCancel() {
    NativePromptCancelEvent.Raise();
}

} // namespace PM
