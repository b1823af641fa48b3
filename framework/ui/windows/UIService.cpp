/*
 * Builds the root object, camera and hierarchy of the UI, brings windows into that hierarchy and
 * passes calls on to it. Windows come from templates loaded by path or from groups found in
 * scenes, and both kinds are registered before they are initialised. Initialize creates the
 * hierarchy first, because loading and registering windows need it, and then subscribes to the
 * events that start a new search. A frame handler validates the hierarchy and watches the back
 * key. Deinitialize drops the subscriptions before it takes the windows and the root away.
 */
#include "framework/ui/windows/UIService.h"

#include "engine/base/Guarded.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/Platform.h"
#include "framework/core/config/Config.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IInputService.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/canvases/CanvasHierarchy.h"
#include "framework/ui/canvases/CanvasUtility.h"
#include "framework/ui/canvases/TransformHierarchy.h"
#include "framework/ui/dialogs/PredefinedWindows.h"
#include "framework/ui/windows/WindowGroup.h"
#include "framework/ui/windows/WindowsPools.h"

namespace Nembrio::UI {

using namespace engine;
using engine::scenes;

DESCRIBE(UIService) {
    c.Base<AsyncCoreService, IUIService>();
    c.With(RequiredServices{ClassOf<Orvane::ITarselHostService>(), ClassOf<Input::IInputService>(),
                            ClassOf<Logging::ILoggerConfiguratorService>()});
}

namespace {

Handle<IWindow> RefuseTemplate(const std::string& reason) {
    Exceptions::Throw(std::invalid_argument(reason));
    return nullptr;
}

} // namespace

void UIService::Initialize(std::function<void(bool)> onFinished) {
    Log::Info("[ui] Starting Initialization of UI service...");
    pools = std::make_unique<UI::WindowsPools>();
    pools->Initialize();
    predefinedWindows = std::make_unique<UI::PredefinedWindows>();
    configNode = Core::Config()->GetDeserializedPropertyTree<UIConfigNode>(UIConfigNode::ConfigKey);
    CreateUi();
    for (const std::string& path :
         configNode->predefinedWindowsConfiguration.preloadedWindowsTemplatesPaths) {
        // Each path is guarded by itself, so a template that throws doesn't keep the others from
        // loading.
        Guarded("a predefined window", [&] { LoadAndRegisterWindow(path); });
    }
    InitializeEvents();
    subscriptions.push_back(Core::TarselHost()->Update.Add({this, &UIService::OnFrame}));
    onFinished(true);
}

void UIService::CreateUi() {
    layer = configNode->uiLayer;
    root = Core::Scene()->Create("Core UI");
    root->SetLayer(layer);
    root->Transform().SetPosition(configNode->instantiateAtPosition);
    // Only a main canvas in Camera mode gets a camera of its own; the other modes share the main
    // camera.
    bool hasOwnCamera = configNode->mainCanvas.renderMode == CanvasMode::Camera;
    camera = hasOwnCamera ? CanvasUtility::CreateUiCamera(*configNode, *root) : engine::Camera::Main();
    root->KeepForGood();
    if (configNode->useCanvasHierarchy) {
        hierarchy = Make<CanvasHierarchy>(*this, root, camera, configNode);
    } else {
        hierarchy = Make<TransformHierarchy>(*this, root, camera, configNode);
    }
}

void UIService::InitializeEvents() {
    auto lookAfter = [this](auto& event) {
        subscriptions.push_back(event.Add({this, [this](const auto&...) { LookForNewWindows(); }}));
    };
    // Without a state service, the end of the start-up and each loaded scene are the moments to
    // search.
    const Ref<States::IStateService>& states = Core::States();
    if (!states) {
        lookAfter(Core::InitializationSucceeded);
        return lookAfter(scenes.loaded);
    }
    switch (configNode->lookForNewWindowsEvent) {
    case States::StateEvent::StateChange: return lookAfter(states->ActiveStateChanged);
    case States::StateEvent::StateLoad: return lookAfter(states->StateWasLoaded);
    // StartSucceeded is added because a scene loaded before this subscription has raised its event
    // already, and its windows would be missed.
    case States::StateEvent::SceneLoad: lookAfter(states->StartSucceeded); return lookAfter(scenes.loaded);
    }
    throw std::out_of_range("lookForNewWindowsEvent");
}

// With the subscriptions gone first, no frame or search can touch the hierarchy while windows
// leave it. During a shutdown the windows aren't unloaded one by one.
void UIService::Deinitialize(std::function<void()> onDone) {
    subscriptions.clear();
    if (!Core::IsShuttingDown()) UnloadAllWindows();
    pools->Deinitialize();
    if (root) root->Destroy();
    onDone();
}

void UIService::UnloadAllWindows() {
    // Works on a copy, because unregistering removes entries from the table during the loop.
    for (const WindowTable::Entry& entry : std::vector(hierarchy->Windows().Entries())) {
        // Unloading one window can destroy or unregister another that is still in the copy.
        if (!entry.window || !entry.window->ParentHierarchy()) continue;
        if (!entry.sourceScene.empty()) {
            Log::WarningFormat("Unloading window '{0}' while deinitializing '{1}' which has a source scene: "
                               "'{2}'. Unload the scene before deinitializing Core.",
                               entry.key, GetClass().ShortName(), entry.sourceScene);
        }
        // UnloadAndUnregisterWindow refuses a window with a source scene, so the name is cleared
        // first.
        entry.window->SetSourceScene("");
        UnloadAndUnregisterWindow(entry.window);
    }
}

void UIService::OnFrame() {
    hierarchy->Validate();
    if (BackKeyWentDown()) Core::RequestBack();
}

// enableBack governs the "Back" button everywhere, and the key as well on platforms without a
// system button. On Android and Amazon, Escape depends on enableBackWithSystemButton alone: with
// enableBack off and that one on, Escape gives true and the "Back" button is ignored.
bool UIService::BackKeyWentDown() const {
    bool hasSystemButton =
        Platform::Current() == Platform::Android || Platform::Current() == Platform::Amazon;
    if (configNode->enableBack && engine::input.ButtonWentDown("Back")) return true; // the gamepad's
    if (hasSystemButton)
        return configNode->enableBackWithSystemButton && engine::input.WentDown(engine::Key::Escape);
    return configNode->enableBack && engine::input.WentDown(engine::Key(configNode->standaloneBackKeyCode));
}

// The handle is tested again after registration, because binding runs the window's disable hooks,
// which may destroy it. TryInitialize comes last, so that a window with visibleOnActivation
// already has its hierarchy when it shows itself.
void UIService::RegisterWindow(Handle<IWindow> window) {
    Handle<Window> registered = As<Window>(window);
    if (registered && RegisterWindowInternal(*registered) && registered) registered->TryInitialize();
}

bool UIService::RegisterWindowInternal(Window& window) {
    hierarchy->Validate();
    if (!hierarchy->IsValidWindowKey(window.Key())) return false;
    hierarchy->AddWindow(window);
    window.BindToHierarchy(hierarchy, layer, configNode->resetWindowPositionAtInit);
    Log::InfoFormat("[ui] Registered a window with key \"{0}\"", window.Key());
    return true;
}

// Registers all found windows before it initialises the first, so that one window's Initialize can
// get another by key whatever their order in the scene.
void UIService::LookForNewWindows() {
    std::vector<Handle<Window>> found;
    for (const Handle<WindowGroup>& group : scenes.FindAll<WindowGroup>()) {
        for (const Handle<Window>& window : group->Windows()) {
            if (std::ranges::count(found, window) == 0) found.push_back(window); // groups may be nested
        }
        group->DestroyNow();
    }
    std::erase_if(found,
                  [&](const Handle<Window>& window) { return !window || !RegisterWindowInternal(*window); });
    for (const Handle<Window>& window : found) {
        // Initialising an earlier window may have destroyed or unregistered this one.
        if (window && window->ParentHierarchy()) window->TryInitialize();
    }
    for (const Handle<PurgeableUIHierarchy>& scaffold : scenes.FindAll<PurgeableUIHierarchy>())
        scaffold->Purge();
}

Handle<IWindow> UIService::LoadAndRegisterWindow(std::string_view resourcesPath,
                                                 const std::string& overrideKey) {
    if (resourcesPath.empty()) return nullptr;
    Ref<Template> loaded = resources.Load<Template>(resourcesPath);
    if (!loaded) {
        Log::WarningFormat("[ui] There is no window template at '{0}'.", resourcesPath);
        return nullptr;
    }
    // The key is checked on the template itself, so a refused one leaves no instance behind. With
    // an overrideKey of "second", a template designed as "first" can be registered beside its own
    // original.
    Handle<Window> designed = loaded->Root().Get<Window>();
    if (!designed)
        return RefuseTemplate(Format("The template '{0}' has no Window component.", resourcesPath));
    std::string key = overrideKey.empty() ? designed->Key() : overrideKey;
    hierarchy->Validate();
    if (!hierarchy->IsValidWindowKey(key)) {
        return RefuseTemplate(Format("Window with key '{0}' is already registered in the hierarchy", key));
    }

    Handle<engine::SceneObject> instance = loaded->Create(root);
    if (!instance) {
        Log::Error("[ui] Instantiated object is null.");
        return nullptr;
    }
    Handle<Window> window = instance->Get<Window>();
    if (!window) {
        Log::Error("[ui] Instantiated object does not have Window component.");
        instance->Destroy();
        return nullptr;
    }
    // The key has to change before registration, which checks and logs the window under its
    // current key.
    if (!overrideKey.empty()) window->SetKeyInternal(overrideKey);
    RegisterWindow(window);
    if (!window) return nullptr;
    window->SetSourceScene("");
    window->Transform().SetLocalScale({1, 1, 1});
    return window;
}

void UIService::UnregisterWindow(Handle<IWindow> window) {
    Handle<Window> leaving = As<Window>(window);
    if (!leaving) return Log::Error("Window to unregister is null");
    // The key alone isn't enough: a different window may be registered under it, and that one must
    // stay.
    if (hierarchy->GetWindow(leaving->Key()) == leaving) hierarchy->RemoveWindow(leaving->Key());
    if (leaving && leaving->useWindowPool) pools->ReleasePooledWindow(leaving);
}

// Windows bound to a scene are refused and stay registered. For null, UnregisterWindow logs the
// error and nothing is destroyed.
void UIService::UnloadAndUnregisterWindow(Handle<IWindow> window) {
    if (window && !window->SourceScene().empty()) {
        return Log::ErrorFormat("Can't unload window '{0}' because it's bound to a scene. If you want to "
                                "unregister window that manually register use 'UnregisterWindow'.",
                                window->Key());
    }
    UnregisterWindow(window);
    if (Handle<Window> leaving = As<Window>(window)) leaving->Object().Destroy();
}

Handle<IWindow> UIService::GetWindow(std::string_view key) const {
    return hierarchy ? hierarchy->GetWindow(key) : nullptr;
}

// The span doesn't own its handles, so copy them before registering or removing windows in a loop.
// Before Initialize it is empty.
std::span<const Handle<IWindow>> UIService::GetWindows(const Class& type) const {
    if (!hierarchy) return {};
    return hierarchy->Windows().OfClass(type);
}

// The result tells that the window was found, not that it is visible: the show may still be queued
// or refused.
Handle<IWindow> UIService::ShowWindow(std::string_view key) {
    Handle<IWindow> window = GetWindow(key);
    if (window) window->Show();
    return window;
}

Handle<IWindow> UIService::HideWindow(std::string_view key) {
    Handle<IWindow> window = GetWindow(key);
    if (window) window->Hide();
    return window;
}

void UIService::DropWindowsFromGroup(const std::string& groupKey) {
    hierarchy->DropWindowsFromGroup(groupKey);
}

Handle<IWindow> UIService::GetCurrentFocusedWindow() {
    return hierarchy->CurrentFocusedWindow();
}

Handle<IWindow> UIService::HideCurrentFocusedWindow() {
    return hierarchy->HideCurrentFocusedWindow();
}

Handle<IWindow> UIService::GetTopHistoryWindow() const {
    return hierarchy->TopHistoryWindow();
}

// Leaves out windows that have been destroyed since they were added, and keeps the order of the
// rest.
std::vector<Handle<IWindow>> UIService::GetWindowsHistory() const {
    std::vector<Handle<IWindow>> living;
    for (const Handle<IHistoryTrigger>& window : hierarchy->WindowsHistory()) {
        if (window) living.push_back(window);
    }
    return living;
}

// Only a registered window that is also an IHistoryTrigger is added; the other two cases are
// logged and leave the history as it was.
void UIService::PushWindowToHistory(std::string_view windowKey) {
    Handle<IWindow> window = GetWindow(windowKey);
    Handle<IHistoryTrigger> trigger = As<IHistoryTrigger>(window);
    if (!window) {
        Log::ErrorFormat("Can't push window '{0}' to the history, because it can't be found in Core!",
                         windowKey);
    } else if (!trigger) {
        Log::ErrorFormat("Can't push window '{0}' to the history, because it's not valid history trigger",
                         windowKey);
    } else {
        hierarchy->AddWindowToHistory(trigger);
    }
}

void UIService::RemoveWindowFromHistory(Handle<IHistoryTrigger> window) {
    hierarchy->RemoveWindowFromHistory(window);
}

} // namespace Nembrio::UI
