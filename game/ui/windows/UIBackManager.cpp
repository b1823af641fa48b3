/*
 * Answers the back key with the newest request of a stack and keeps the framework from answering
 * the same press. Requests and EnableBack(false) raise one shared count, blockers; while it is
 * above zero, the framework's two switches in the config are to be off. Update reads the key and
 * LateUpdate writes the switches that had to wait, so the order of the two within a frame matters.
 */
#include "game/ui/windows/UIBackManager.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/windows/UIConfigNode.h"
#include "framework/ui/windows/Window.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIBackManager) {
    c.Base<Nembrio::CoreService>().METHOD(EnableBack);
}

namespace {

// Real time: counted in game time, one press in the pause would be the last.
constexpr double secondsBetweenBackPresses = 0.3;

bool BackKeyWentDown() {
    return input.WentDown(Key::Escape) || input.ButtonWentDown("Back");
}

bool ButtonAvailable(const BackRequestData& request) {
    if (request.buttonToExecuteWindow && !request.buttonToExecuteWindow->IsVisible()) return false;
    return request.buttonToExecute && request.buttonToExecute->IsInteractable();
}

// The window of the request lies beneath another one, which then has the key.
bool IsCovered(const BackRequestData& request) {
    // A request counts as covered only if its own window is disabled while another, enabled one
    // has the focus; without a window it never does.
    Handle<Nembrio::UI::IWindow> focused = Core::UI()->GetCurrentFocusedWindow();
    return request.buttonToExecuteWindow && !request.buttonToExecuteWindow->IsEnabled() && focused &&
           focused != request.buttonToExecuteWindow && focused->IsEnabled();
}

void PressButtonOf(const BackRequestData& request) {
    // The button must exist here, which ButtonAvailable has checked.
    if (!request.simulate) return request.buttonToExecute->events.Execute();
    PointerEvent click;
    EventDispatcher::Send(&request.buttonToExecute->Object(), &EventHandler::OnPointerClick, click);
}

} // namespace

void UIBackManager::Initialize() {
    config = Config();
    Core::TarselHost()->Update.Add(this, &UIBackManager::AnswerBackKey);
    Core::TarselHost()->LateUpdate.Add(this, &UIBackManager::UpdateFrameworkSwitches);
}

void UIBackManager::Deinitialize() {
    // Gives the key back to the framework when the service ends with requests still open.
    if (blockers > 0) config->enableBack = config->enableBackWithSystemButton = true;
    if (!Core::TarselHost()) return;
    Core::TarselHost()->Update.Remove(this, &UIBackManager::AnswerBackKey);
    Core::TarselHost()->LateUpdate.Remove(this, &UIBackManager::UpdateFrameworkSwitches);
}

Ref<Nembrio::UI::UIConfigNode> UIBackManager::Config() {
    using Nembrio::UI::UIConfigNode;
    return Core::Config()->GetDeserializedPropertyTree<UIConfigNode>(UIConfigNode::ConfigKey);
}

void UIBackManager::AddRequest(const Ref<BackRequestData>& requestData) {
    if (!Instance()) return;
    Current().buttonToExecuteQueue.push_back(requestData);
    SetBlockers(Blockers() + 1);
}

void UIBackManager::RemoveRequest(const Ref<BackRequestData>& requestData) {
    if (!Instance()) return;
    auto found = std::ranges::find(Current().buttonToExecuteQueue, requestData);
    // A request that is not in the stack leaves the count alone, so removing it twice does not
    // free the key too early.
    if (found == Current().buttonToExecuteQueue.end()) return;
    Current().buttonToExecuteQueue.erase(found);
    SetBlockers(Blockers() - 1);
}

void UIBackManager::ReplaceRequest(const Ref<BackRequestData>& old, const Ref<BackRequestData>& requestData) {
    std::ranges::replace(Current().buttonToExecuteQueue, old, requestData);
}

Ref<BackRequestData> UIBackManager::TopMostButtonToExecute() {
    if (Current().buttonToExecuteQueue.empty()) return nullptr;
    return Current().buttonToExecuteQueue.back();
}

void UIBackManager::EnableBack(bool state) {
    SetBlockers(Blockers() + (state ? -1 : 1));
}

int UIBackManager::Blockers() {
    return Current().blockers;
}

void UIBackManager::SetBlockers(int count) {
    if (!Instance()) return;
    // If the key is taken in frame 100, a press in frame 100 goes unanswered here; from frame 101
    // on it is answered.
    if (Current().blockers == 0) Current().takenInFrame = Clock::FrameCount();
    // A surplus EnableBack(true) at 0 would otherwise give -1 and cancel out the next block.
    Current().blockers = std::max(count, 0);
    bool isFree = Current().blockers == 0;
    Nembrio::Log::InfoFormat("<color={1}> Back request enabled: {0} </color>", isFree ? "True" : "False",
                             isFree ? "green" : "red");
    // In the frame of a press the framework gets the key back only late, or it would answer that press too.
    Current().switchesAreStale = true;
    // Taking the key works at once, and so does giving it back without a press. A return in the
    // frame of a press, as when the pressed button closes its window, waits for LateUpdate.
    if (!isFree || !BackKeyWentDown()) Current().UpdateFrameworkSwitches();
}

void UIBackManager::UpdateFrameworkSwitches() {
    // Clearing the mark here means that the switches are written once after a change, not in every
    // frame.
    if (std::exchange(switchesAreStale, false))
        config->enableBack = config->enableBackWithSystemButton = blockers == 0;
}

void UIBackManager::AnswerBackKey() {
    // A request of this very frame may be the framework's answer to the same press.
    if (!BackKeyWentDown() || takenInFrame == Clock::FrameCount()) return;
    Ref<BackRequestData> request = TopMostButtonToExecute();
    if (!request) return;
    // The window in front made no newer request, so the framework gets this press.
    if (IsCovered(*request)) return Core::RequestBack();
    request->customEvents.Execute();
    if (!ButtonAvailable(*request) || Clock::UnscaledTime() < blockedUntil) return;
    // A press at 10.0 seconds blocks the button until 10.3; one at 10.2 still runs customEvents,
    // but nothing more.
    blockedUntil = Clock::UnscaledTime() + secondsBetweenBackPresses;
    PressButtonOf(*request);
}

} // namespace Lotmark
