/*
 * Gathers rects whose layout is out of date and works them out together. Mark climbs from an
 * object to the topmost rect that its change can reach and notes it in one shared list; Run
 * empties that list and hands the live ones to LayOut. For one axis, Ask walks down and calls
 * BeforeLayout on the way back up, then Arrange sets sizes from the top; only then does the second
 * axis begin.
 */
#include "engine/ui/LayoutRun.h"

#include "engine/scene/HookCalls.h"

namespace engine {
namespace {

std::vector<Handle<RectTransform>>& Marked() {
    // Never deleted, so the list still stands while other statics are destroyed at exit.
    static auto& marked = *new std::vector<Handle<RectTransform>>;
    return marked;
}

template <class T>
T* FindActive(const SceneObject& object) {
    for (const Ref<Component>& component : object.Components()) {
        if (component && component->IsActive() && component->GetClass().DerivesFrom<T>())
            return static_cast<T*>(component.Get());
    }
    return nullptr;
}

} // namespace

void LayoutRun::Mark(const SceneObject& object) {
    if (!object.IsActive()) return;
    bool isOwn = FindActive<LayoutGroup>(object) || FindActive<ContentFit>(object);
    const SceneObject* top = isOwn ? &object : nullptr;
    // The climb ends at the first parent without an active LayoutGroup: for a text in a row in a
    // column, with groups on both, the column is marked.
    for (Handle<SceneObject> above = object.Parent(); above && FindActive<LayoutGroup>(*above);
         above = above->Parent())
        top = above.Get();
    if (!top) return;
    Handle<RectTransform> rect = As<RectTransform>(&top->Transform());
    if (rect && std::ranges::find(Marked(), rect) == Marked().end()) Marked().push_back(rect);
}

bool LayoutRun::IsWaiting() {
    return !Marked().empty();
}

void LayoutRun::Run() {
    static std::vector<Handle<RectTransform>> now; // kept for its memory
    now.clear();
    // Marks made while laying out land in the emptied list and wait for the next Run, so they do
    // not change the vector that is being walked.
    now.swap(Marked());
    for (const Handle<RectTransform>& rect : now) {
        if (rect && rect->IsActive()) LayOut(*rect);
    }
}

void LayoutRun::LayOut(RectTransform& rect) {
    for (Axis axis : {Axis::Horizontal, Axis::Vertical}) {
        Ask(rect, axis);
        Arrange(rect, axis);
    }
}

// False when the element has nothing to say, so that nobody below it counts either.
bool LayoutRun::Ask(RectTransform& rect, Axis axis) {
    SceneObject& object = rect.Object();
    auto isSource = [](const Ref<Component>& component) {
        return component && component->IsActive() && dynamic_cast<LayoutSource*>(component.Get());
    };
    if (std::ranges::none_of(object.Components(), isSource) && !FindActive<ContentFit>(object)) return false;
    for (const Ref<SceneObject>& child : object.Children()) {
        auto* childRect = As<RectTransform>(&child->Transform());
        if (childRect && child->IsActive()) Ask(*childRect, axis);
    }
    for (std::size_t i = 0; i < object.Components().size(); ++i) {
        const Ref<Component>& component = object.Components()[i];
        if (isSource(component)) {
            auto* source = dynamic_cast<LayoutSource*>(component.Get());
            HookCalls::Run(*component, "BeforeLayout", [=] { source->BeforeLayout(axis); });
        }
    }
    return true;
}

void LayoutRun::Arrange(RectTransform& rect, Axis axis) {
    SceneObject& object = rect.Object();
    auto* fit = FindActive<ContentFit>(object);
    auto* group = FindActive<LayoutGroup>(object);
    // The element's own size must stand before its group shares it out among the children.
    if (fit && fit->Fits(axis)) rect.SetSize(axis, LayoutSizes::Of(rect, axis).preferred);
    if (!group) return;
    group->Arrange(axis);
    for (const Ref<SceneObject>& child : object.Children()) {
        auto* childRect = As<RectTransform>(&child->Transform());
        if (childRect && child->IsActive()) Arrange(*childRect, axis);
    }
}

} // namespace engine
