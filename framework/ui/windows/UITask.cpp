#include "framework/ui/windows/UITask.h"

#include "framework/ui/windows/Hierarchy.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(UITask) {
    c.Base<Worker::Task>();
}
DESCRIBE(UIShowElementTask) {
    c.Base<UITask>();
}
DESCRIBE(UIHideElementTask) {
    c.Base<UITask>();
}

UITask::UITask(Handle<UIElement> element, Ref<ShowHideCallArgs> request)
    : targetElement(element), request(std::move(request)) {}

void UITask::Execute() {
    Task::Execute();
    request->WhenEnded({this, [this] { request->IsTerminated() ? Fail() : Success(); }});
    if (!targetElement) return request->Terminate();
    Invoke();
}

void UITask::Abort() {
    Task::Abort();
    request->Terminate();
}

// The worker keeps a finished task until its next frame; a new request does not repeat that one.
bool UITask::IsTheSameAs(const Task& other) const {
    if (IsFinished() || &GetClass() != &other.GetClass()) return false;
    return static_cast<const UITask&>(other).targetElement == targetElement;
}

// Only where leaving out both ends as this one wants, which an earlier task of the element may still change.
bool UITask::WouldCancel(const Task& other) const {
    if (&GetClass() == &other.GetClass() || !targetElement || !targetElement->ParentHierarchy()) return false;
    return static_cast<const UITask&>(other).targetElement == targetElement && IsFulfilled() &&
           targetElement->ParentHierarchy()->CountTasksForElement(*targetElement) == 2;
}

void UIShowElementTask::Invoke() {
    TargetElement()->InvokeShow(args);
}

bool UIShowElementTask::IsFulfilled() const {
    return TargetElement()->IsVisible() || TargetElement()->IsShowing();
}

void UIHideElementTask::Invoke() {
    TargetElement()->InvokeHide(args);
}

bool UIHideElementTask::IsFulfilled() const {
    return TargetElement()->IsHidden() || TargetElement()->IsHiding();
}

} // namespace Nembrio::UI
