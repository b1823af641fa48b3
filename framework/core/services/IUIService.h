#pragma once

#include "engine/reflect/Generic.h"
#include "framework/core/services/ICoreService.h"
#include "framework/core/services/IWindow.h"

#include <span>

namespace engine {
class Camera;
}

namespace Nembrio::UI {

class IPredefinedWindows;
class IWindowsPools;

// What happens to any of the windows.
struct WindowEvents {
    engine::Event<engine::Handle<IWindow>> WindowWillShow;
    engine::Event<engine::Handle<IWindow>> WindowShown;
    engine::Event<engine::Handle<IWindow>> WindowWillHide;
    engine::Event<engine::Handle<IWindow>> WindowHidden;
    engine::Event<engine::Handle<IWindow>> WindowEnabled;
    engine::Event<engine::Handle<IWindow>> WindowDisabled;
    engine::Event<engine::Handle<IFocusable>> WindowFocused;
    engine::Event<engine::Handle<IFocusable>> WindowUnfocused;

    // From one window to another; either may be none. Transitions that overlap count as one.
    using HistoryEvent = engine::Event<engine::Handle<IHistoryTrigger>, engine::Handle<IHistoryTrigger>>;
    HistoryEvent HistoryTransitionWillStart;
    HistoryEvent HistoryTransitionEnded;
    HistoryEvent& TransitionWillStart = HistoryTransitionWillStart;
    HistoryEvent& TransitionEnded = HistoryTransitionEnded;
};

// Where buttons report their clicks.
class IButtonWasClickedMethodHandler {
public:
    virtual ~IButtonWasClickedMethodHandler() = default;
    virtual void ButtonWasClicked(const std::string& trackingId) = 0;
};

// The windows of the game: `Core::UI()`.
class IUIService : public virtual ICoreService, public WindowEvents, public IButtonWasClickedMethodHandler {
public:
    engine::Event<const std::string&> ButtonClicked; // with its tracking id

    virtual engine::Handle<engine::Camera> Camera() const = 0;
    virtual int Layer() const = 0;
    virtual bool IsShrankToSafeArea() const = 0;
    virtual bool IsHistoryInTransition() const = 0;
    virtual bool IsFocusInTransition() const = 0;
    virtual IPredefinedWindows& PredefinedWindows() const = 0;
    IPredefinedWindows& DefinedWindows() const { return PredefinedWindows(); }
    virtual IWindowsPools& WindowsPools() const = 0;

    virtual void RegisterWindow(engine::Handle<IWindow> window) = 0;
    virtual void UnregisterWindow(engine::Handle<IWindow> window) = 0; // its object stays
    virtual void LookForNewWindows() = 0; // below the window groups of all scenes

    // From a template; none when it is missing or the key is taken.
    virtual engine::Handle<IWindow> LoadAndRegisterWindow(std::string_view resourcesPath,
                                                          const std::string& overrideKey = "") = 0;
    // Destroys it, unless it belongs to a scene.
    virtual void UnloadAndUnregisterWindow(engine::Handle<IWindow> window) = 0;
    void UnloadAndUnregisterWindow(std::string_view key) { UnloadAndUnregisterWindow(GetWindow(key)); }
    void UnloadRegisteredWindow(engine::Handle<IWindow> window) { UnloadAndUnregisterWindow(window); }
    void UnloadRegisteredWindow(std::string_view key) { UnloadAndUnregisterWindow(key); }

    // By key, class or interface; of several the one that was registered first.
    virtual engine::Handle<IWindow> GetWindow(std::string_view key) const = 0;
    engine::Handle<IWindow> GetWindow(const engine::Class& type) const {
        for (const engine::Handle<IWindow>& window : GetWindows(type)) {
            if (window) return window;
        }
        return nullptr;
    }
    template <class T>
    engine::Handle<T> GetWindow() const {
        return engine::As<T>(GetWindow(engine::ClassOf<T>()));
    }
    template <class T>
    engine::Handle<T> GetWindow(std::string_view key) const {
        return engine::As<T>(GetWindow(key));
    }
    template <class T = IWindow>
    std::vector<engine::Handle<T>> GetWindows() const {
        std::vector<engine::Handle<T>> found;
        for (const engine::Handle<IWindow>& window : GetWindows(engine::ClassOf<T>())) {
            if (window) found.push_back(engine::As<T>(window));
        }
        return found;
    }
    // Good until a window comes or goes. One that others destroyed in this frame reads none.
    virtual std::span<const engine::Handle<IWindow>> GetWindows(const engine::Class& type) const = 0;

    // Each answers the window, or none when no window has the key.
    virtual engine::Handle<IWindow> ShowWindow(std::string_view key) = 0;
    virtual engine::Handle<IWindow> HideWindow(std::string_view key) = 0;
    virtual void DropWindowsFromGroup(const std::string& groupKey) = 0;

    virtual engine::Handle<IWindow> GetCurrentFocusedWindow() = 0;
    virtual engine::Handle<IWindow> HideCurrentFocusedWindow() = 0; // answers who gets the focus next

    virtual engine::Handle<IWindow> GetTopHistoryWindow() const = 0;
    virtual std::vector<engine::Handle<IWindow>> GetWindowsHistory() const = 0; // the bottom first
    // Both without transition or event.
    virtual void PushWindowToHistory(std::string_view windowKey) = 0;
    virtual void RemoveWindowFromHistory(engine::Handle<IHistoryTrigger> window) = 0;
};

} // namespace Nembrio::UI
