#include "game/ui/windows/UIWindowsManager.h"

#include "engine/base/Guarded.h"
#include "engine/base/TimeLimit.h"
#include "engine/base/WorkerPool.h"
#include "engine/scene/Template.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/states/StateService.h"
#include "game/ui/windows/UIWindowsConfig.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIWindowKeyParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(key);
}
DESCRIBE(UIWindowsManager) {
    using ByKey = void (*)(Handle<UIWindowKeyParam>);
    c.Base<Nembrio::CoreService>();
    c.Method("ShowWindow", ByKey(&UIWindowsManager::ShowWindow));
    c.Method("HideWindow", ByKey(&UIWindowsManager::HideWindow));
}

void UIWindowsManager::ShowWindow(Handle<UIWindowKeyParam> keyParam) {
    Core::UI()->ShowWindow(keyParam->key);
}

void UIWindowsManager::HideWindow(Handle<UIWindowKeyParam> keyParam) {
    Core::UI()->HideWindow(keyParam->key);
}

void UIWindowsManager::Initialize() {
    config = Core::Config()->GetDeserializedPropertyTree<UIWindowsConfig>(UIWindowsConfig::configKey);
    Core::States()->ActiveStateWillChange.Add(this, &UIWindowsManager::OnActiveStateWillChange);
}

void UIWindowsManager::Deinitialize() {
    Core::States()->ActiveStateWillChange.Remove(this, &UIWindowsManager::OnActiveStateWillChange);
}

bool UIWindowsManager::Ignores(const StateRef& state) const {
    return state && std::ranges::count(config->ignoredStates, state->Identifier()) > 0;
}

void UIWindowsManager::OnActiveStateWillChange(const StateRef& previous, const StateRef& current) {
    if (!current || Ignores(previous) || Ignores(current)) return;
    std::vector<UIWindowConfiguration> missing;
    for (const UIWindowConfiguration& entry : config->allWindows) {
        bool isWanted = std::ranges::count(entry.state, current->Identifier()) > 0;
        bool exists = bool(Core::UI()->GetWindow(entry.key));
        std::erase_if(missing, [&](const auto& earlier) { return earlier.key == entry.key; });
        if (exists && !isWanted) Core::UI()->UnloadAndUnregisterWindow(entry.key);
        if (isWanted && !exists) missing.push_back(entry);
    }
    if (missing.empty()) return;
    RunOnPool([missing] {
        for (const UIWindowConfiguration& entry : missing)
            resources.ReadAhead(entry.templateName, ClassOf<Template>());
    });
    Answer<> loaded;
    Core::GetService<Nembrio::States::StateService>()->WaitFor(loaded);
    Core::TarselHost()->StartRoutine(LoadWindows(std::move(missing), loaded));
}

Routine UIWindowsManager::LoadWindows(std::vector<UIWindowConfiguration> missing, Answer<> loaded) {
    constexpr double usualWindow = 2.5; // milliseconds
    TimeLimit limit(TimeLimit::whileLoading, usualWindow);
    for (const UIWindowConfiguration& entry : missing) {
        Guarded("loading a window",
                [&] { Core::UI()->LoadAndRegisterWindow(entry.templateName, entry.key); });
        if (!limit.IsOver()) continue;
        co_await NextFrame();
        limit = TimeLimit(TimeLimit::whileLoading, usualWindow);
    }
    loaded.Give();
}

} // namespace Lotmark
