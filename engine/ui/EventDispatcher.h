#pragma once

#include "engine/reflect/Overrides.h"
#include "engine/scene/HookCalls.h"
#include "engine/ui/EventHandler.h"

namespace engine {

class Graphic;
class PointerTracker;

// What lies under a point of the screen.
struct UiHit {
    Handle<SceneObject> object;
    Handle<engine::Graphic> graphic; // none for an object with a collider
    Handle<Camera> camera;           // through which it is seen
    float distance = 0;              // from the camera, in metres
};

// Brings fingers, mouse and keys to the objects that handle them. Only one works at a time, the one that was
// enabled first.
class EventDispatcher final : public Component {
    DESCRIBED(EventDispatcher)

public:
    EventDispatcher();
    ~EventDispatcher() override;

    static Handle<EventDispatcher> Current(); // none when all are switched off

    Handle<SceneObject> Selected() const { return selected; }
    void SetSelected(Handle<SceneObject> object); // none deselects
    bool IsOverUi(int pointerId = 0) const;       // the element under that pointer, pressed or not

    // Pixels from the press at which a drag begins.
    float DragThreshold() const;
    // So many for as long as the caller keeps the answer. The newest one counts.
    using HeldThreshold = std::shared_ptr<const float>;
    [[nodiscard]] HeldThreshold HoldDragThreshold(float pixels);
    // Whether arrows, Return and the gamepad move the selection and press what is selected.
    void SetSendsNavigation(bool on) { sendsNavigation = on; }

    // All hits at a point, front first: canvases on the screen, those in the world, objects with colliders.
    std::vector<UiHit> HitsAt(Vector2 screenPoint) const;

    // Calls the hook of all active components of the object that handle it. False when none does.
    template <class E, class Sent>
    static bool Send(const Handle<SceneObject>& target, void (EventHandler::*hook)(E&), Sent& event);
    // The same for the first object from this one upwards that handles it; answers that one.
    template <class E, class Sent>
    static Handle<SceneObject> SendUp(const Handle<SceneObject>& from, void (EventHandler::*hook)(E&),
                                      Sent& event);
    // The first object from this one upwards that handles the hook.
    template <class E>
    static Handle<SceneObject> HandlerAbove(const Handle<SceneObject>& from, void (EventHandler::*hook)(E&));

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class PointerTracker;

    static void RunFrame();
    void Navigate();

    Handle<SceneObject> selected;
    bool isSelecting = false;
    float dragThreshold = 10; // pixels, unless somebody holds another
    std::weak_ptr<const float> heldThreshold;
    bool sendsNavigation = true;
    std::unique_ptr<PointerTracker> pointers;
    double nextMove = 0; // real time of the next step while an arrow is held
    MoveDirection lastMove = MoveDirection::None;
};

namespace internal {

// Whether the component's class overrides this hook.
template <class E>
bool HandlesHook(EventHandler& handler, void (EventHandler::*hook)(E&)) {
    using Function = void (*)(EventHandler*, E&);
    static EventHandler plain;
    return Function(handler.*hook) != Function(plain.*hook);
}

template <class E>
EventHandler* HandlerOf(const Ref<Component>& component, void (EventHandler::*hook)(E&)) {
    if (!component || !component->IsActive()) return nullptr;
    auto* handler = dynamic_cast<EventHandler*>(component.Get());
    return handler && HandlesHook(*handler, hook) ? handler : nullptr;
}

} // namespace internal

template <class E, class Sent>
bool EventDispatcher::Send(const Handle<SceneObject>& target, void (EventHandler::*hook)(E&), Sent& event) {
    if (!target || !target->IsActive()) return false;
    bool isHandled = false;
    for (std::size_t i = 0; target && i < target->Components().size(); ++i) {
        Ref<Component> component = target->Components()[i];
        EventHandler* handler = internal::HandlerOf(component, hook);
        if (!handler) continue;
        isHandled = true;
        HookCalls::Run(*component, "event", [&] { (handler->*hook)(event); });
    }
    return isHandled;
}

template <class E>
Handle<SceneObject> EventDispatcher::HandlerAbove(const Handle<SceneObject>& from,
                                                  void (EventHandler::*hook)(E&)) {
    for (Handle<SceneObject> object = from; object; object = object->Parent()) {
        if (!object->IsActive()) continue;
        for (const Ref<Component>& component : object->Components()) {
            if (internal::HandlerOf(component, hook)) return object;
        }
    }
    return nullptr;
}

template <class E, class Sent>
Handle<SceneObject> EventDispatcher::SendUp(const Handle<SceneObject>& from, void (EventHandler::*hook)(E&),
                                            Sent& event) {
    Handle<SceneObject> handler = HandlerAbove(from, hook);
    if (handler) Send(handler, hook, event);
    return handler;
}

} // namespace engine
