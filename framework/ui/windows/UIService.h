/*
 * Offers the rest of the program one place to register, find, show and hide windows, by key or by
 * handle. Questions about the safe area, history and focus are passed straight to the hierarchy,
 * while the pools and the predefined windows are handed out by reference. Initialize and
 * Deinitialize each take a callback, so their work may end later than the call itself.
 */
#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"
#include "framework/ui/windows/Hierarchy.h"
#include "framework/ui/windows/IWindowsPools.h"
#include "framework/ui/windows/UIConfigNode.h"

namespace Nembrio::UI {

// Owns the root of all windows with its camera, hierarchy and pools; takes windows in from scenes and
// templates, and turns the back key into a request.
class UIService final : public AsyncCoreService, public IUIService {
    DESCRIBED(UIService)

public:
    // Dereferences without a check, as do the forwarding queries and the two reference getters
    // below, so all of them need the service to have filled these pointers first.
    UI::Hierarchy& Hierarchy() const { return *hierarchy; }

    engine::Handle<engine::Camera> Camera() const override { return camera; }
    int Layer() const override { return layer; }
    bool IsShrankToSafeArea() const override { return hierarchy->IsShrankToSafeArea(); }
    bool IsHistoryInTransition() const override { return hierarchy->IsHistoryInTransition(); }
    bool IsFocusInTransition() const override { return hierarchy->IsFocusInTransition(); }
    IPredefinedWindows& PredefinedWindows() const override { return *predefinedWindows; }
    IWindowsPools& WindowsPools() const override { return *pools; }

    void RegisterWindow(engine::Handle<IWindow> window) override;
    void UnregisterWindow(engine::Handle<IWindow> window) override;
    void LookForNewWindows() override;
    engine::Handle<IWindow> LoadAndRegisterWindow(std::string_view resourcesPath,
                                                  const std::string& overrideKey = "") override;
    using IUIService::UnloadAndUnregisterWindow;
    // This override hides the base overloads of the same name, which is why the using line above
    // brings them back.
    void UnloadAndUnregisterWindow(engine::Handle<IWindow> window) override;

    using IUIService::GetWindow;
    using IUIService::GetWindows;
    engine::Handle<IWindow> GetWindow(std::string_view key) const override;
    // The span owns nothing. Copy the handles before a loop that registers or unregisters windows.
    std::span<const engine::Handle<IWindow>> GetWindows(const engine::Class& type) const override;

    engine::Handle<IWindow> ShowWindow(std::string_view key) override;
    engine::Handle<IWindow> HideWindow(std::string_view key) override;
    void DropWindowsFromGroup(const std::string& groupKey) override;
    engine::Handle<IWindow> GetCurrentFocusedWindow() override;
    engine::Handle<IWindow> HideCurrentFocusedWindow() override;

    engine::Handle<IWindow> GetTopHistoryWindow() const override;
    // Returned by value, so a caller can change the history while it walks through the result.
    std::vector<engine::Handle<IWindow>> GetWindowsHistory() const override;
    void PushWindowToHistory(std::string_view windowKey) override;
    void RemoveWindowFromHistory(engine::Handle<IHistoryTrigger> window) override;

    void ButtonWasClicked(const std::string& trackingId) override { ButtonClicked.Raise(trackingId); }

protected:
    void Initialize(std::function<void(bool)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;

private:
    void CreateUi();
    void InitializeEvents();
    // Takes a Window by reference, so a caller that holds an IWindow handle has to convert it and
    // rule out null first.
    bool RegisterWindowInternal(Window& window);
    void UnloadAllWindows();
    void OnFrame();
    bool BackKeyWentDown() const;

    engine::Ref<UIConfigNode> configNode;
    engine::Handle<engine::SceneObject> root;
    engine::Handle<engine::Camera> camera;
    engine::Ref<UI::Hierarchy> hierarchy;
    std::unique_ptr<IWindowsPools> pools;
    std::unique_ptr<IPredefinedWindows> predefinedWindows;
    // Members are destroyed in reverse order, so this list goes before the pools and the hierarchy
    // declared above it.
    std::vector<engine::Subscription> subscriptions;
    int layer = 0;
};

} // namespace Nembrio::UI
