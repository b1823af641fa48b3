/*
 * Keeps a list of those who hold the touches and raises an event only when it gains its first
 * owner or loses its last.
 */
#include "pluginmanager/platform/TouchOwners.h"

#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"

namespace PM {

using namespace engine;

DESCRIBE(TouchOwners) {
    c.Base<Component>();
}

void TouchOwners::Take(Handle<Component> owner) {
    if (std::ranges::find(owners, owner) != owners.end()) return;
    owners.push_back(owner);
    if (owners.size() == 1) PluginManager::DisableAllTouchesEvent.Raise();
}

void TouchOwners::GiveBack(Handle<Component> owner) {
    auto hasNone = [&](const Handle<Component>& one) { return !one || one == owner; };
    // OnFrame comes here with nullptr to drop dead handles. Asking whether anything was erased
    // keeps an empty list from raising the event each frame.
    if (std::erase_if(owners, hasNone) > 0 && owners.empty()) PluginManager::EnableAllTouchesEvent.Raise();
}

void TouchOwners::Follow(Handle<IProvider> provider) {
    auto taker = As<ITouchesDisablingPossible>(provider);
    if (!taker) return;
    taker->TouchesDisableEvent.Add(this, [this, provider] { Take(provider); });
    taker->TouchesEnableEvent.Add(this, [this, provider] { GiveBack(provider); });
}

} // namespace PM
