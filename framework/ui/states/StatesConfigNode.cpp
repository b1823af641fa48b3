/*
 * Describes the fields of the state configuration for reflection and looks up its entries by key
 * or by class. The look-ups scan the lists from the front and hand out copies; a miss gives
 * nullopt or, for a class, an empty key.
 */
#include "framework/ui/states/StatesConfigNode.h"

#include "framework/core/logging/Log.h"
#include "framework/ui/states/CoreStates.h"

namespace Nembrio::States {

using namespace engine;

DESCRIBE(PreloadedSubstateInfo) {
    c.Name("Nembrio.States.Internal.PreloadedSubstateInfo").FIELD(key);
}

DESCRIBE(StateData) {
    c.FIELD(type).FIELD(identifier).FIELD(scenes).FIELD(substatesConfig).FIELD(showLoadingWindow);
    c.FIELD(activeSceneIndex).FIELD(automaticallyHideLoadingWindow).FIELD(clearMemoryImmediately);
    c.FIELD(releaseScenesBeforeLoadingNewState).FIELD(reuseInstanceObject);
}

DESCRIBE(SubStateData) {
    c.FIELD(type).FIELD(key).FIELD(scenes).FIELD(showLoadingWindow).FIELD(preloadOnApplicationStart);
}

DESCRIBE(StatesConfigNode) {
    c.Base<Config::ConfigNode>();
    // Formerly follows states and so gives that field statesData as a second name.
    c.FIELD(initialState)
        .FIELD(showLoadingWindowOnShutdown)
        .FIELD(states)
        .Formerly("statesData")
        .FIELD(subStates);
}

bool StateData::Preloads(const std::string& substateKey) const {
    return std::ranges::count(substatesConfig, substateKey, &PreloadedSubstateInfo::key) > 0;
}

std::optional<StateData> StatesConfigNode::GetStateData(const std::string& key) const {
    // The built-in states need no entry in the configuration. They get default data: no scenes or
    // sub-states, an empty type and identifier, and showLoadingWindow true.
    if (key == CoreInitState::Name || key == CoreIdleState::Name || key == CoreTransitionState::Name) {
        return StateData();
    }
    auto found = std::ranges::find(states, key, &StateData::identifier);
    if (found != states.end()) return *found;
    Log::ErrorFormat("Can't find state with key in StateConfig ('{0}')", key);
    return std::nullopt;
}

std::optional<SubStateData> StatesConfigNode::GetSubstateData(const std::string& key) const {
    auto found = std::ranges::find(subStates, key, &SubStateData::key);
    if (found != subStates.end()) return *found;
    Log::ErrorFormat("Can't find substate with key in StateConfig ('{0}')", key);
    return std::nullopt;
}

std::string StatesConfigNode::GetStateKeyForType(const Class& type, bool isSubstate) const {
    // Entries hold class names as text, so type.Name() must match the type field exactly. The
    // caller must test for the empty key before using it.
    if (isSubstate) {
        auto found = std::ranges::find(subStates, type.Name(), &SubStateData::type);
        if (found != subStates.end()) return found->key;
    } else {
        auto found = std::ranges::find(states, type.Name(), &StateData::type);
        if (found != states.end()) return found->identifier;
    }
    Log::ErrorFormat("Can't find state key corresponding type ('{0}')", type.Name());
    return "";
}

} // namespace Nembrio::States
