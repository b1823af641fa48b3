/*
 * Keeps a back key request on the stack of UIBackManager while the component is enabled. The
 * request is built from the fields when first needed and then kept, so that disabling takes off
 * the very one that enabling added. A changed field reaches it only through RenewRequest.
 */
#include "game/ui/windows/BlockRequestBack.h"

#include "framework/ui/controls/Button.h"
#include "framework/ui/windows/Window.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BlockRequestBack) {
    c.Base<Component>();
    c.FIELD(buttonToExecuteInstead).FIELD(buttonToExecuteWindow).FIELD(performFullSimulation);
    c.FIELD(customEvents);
}
DESCRIBE(BlockRequestBackPublic) {
    c.Base<BlockRequestBack>();
}

const Ref<BackRequestData>& BlockRequestBack::RequestData() {
    if (!requestData) RenewRequest();
    return requestData;
}

void BlockRequestBack::RenewRequest() {
    if (!buttonToExecuteWindow) buttonToExecuteWindow = Get<Nembrio::UI::Window>();
    // The values below follow the order of the fields in BackRequestData. On first use old is null
    // and there is nothing in the stack to replace.
    Ref<BackRequestData> old = std::exchange(requestData, Make<BackRequestData>());
    *requestData = {buttonToExecuteInstead, performFullSimulation, buttonToExecuteWindow, customEvents};
    UIBackManager::ReplaceRequest(old, requestData);
}

void BlockRequestBack::OnEnabled() {
    UIBackManager::AddRequest(RequestData());
}

void BlockRequestBack::OnDisabled() {
    UIBackManager::RemoveRequest(requestData);
}

void BlockRequestBackPublic::ChangeButtonToExecute(Handle<Nembrio::UI::Button> button, bool backToDefault) {
    // Without backToDefault the new button is cached as well, so that no earlier one comes back.
    previousButtonCache = backToDefault ? buttonToExecuteInstead : button;
    buttonToExecuteInstead = button;
    RenewRequest();
}

void BlockRequestBackPublic::OnDisabled() {
    if (previousButtonCache) buttonToExecuteInstead = *previousButtonCache;
    BlockRequestBack::OnDisabled();
}

} // namespace Lotmark
