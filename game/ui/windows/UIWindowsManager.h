#pragma once

#include "framework/core/Core.h"
#include "framework/core/events/EventParameterComponent.h"
#include "framework/core/services/CoreService.h"
#include "framework/core/services/IUIService.h"

namespace Nembrio::States {
class State;
}

namespace Lotmark {

class UIWindowsConfig;
struct UIWindowConfiguration;

// Names a window for the calls of a template.
class UIWindowKeyParam final : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(UIWindowKeyParam)

public:
    std::string key;
};

// Gives each state the windows that "UIWindowsConfig" lists for it, before its scenes load.
class UIWindowsManager final : public Nembrio::CoreService {
    DESCRIBED(UIWindowsManager)

public:
    // All four do nothing when the state has no such window.
    template <class T>
    static void ShowWindow() {
        if (engine::Handle<T> window = Core::UI()->GetWindow<T>()) window->Show();
    }
    template <class T>
    static void HideWindow() {
        if (engine::Handle<T> window = Core::UI()->GetWindow<T>()) window->Hide();
    }
    static void ShowWindow(engine::Handle<UIWindowKeyParam> keyParam);
    static void HideWindow(engine::Handle<UIWindowKeyParam> keyParam);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    using StateRef = engine::Ref<Nembrio::States::State>;

    void OnActiveStateWillChange(const StateRef& previous, const StateRef& current);
    static engine::Routine LoadWindows(std::vector<UIWindowConfiguration> missing, engine::Answer<> loaded);
    bool Ignores(const StateRef& state) const;

    engine::Ref<UIWindowsConfig> config;
};

} // namespace Lotmark
