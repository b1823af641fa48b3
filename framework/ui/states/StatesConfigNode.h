#pragma once

#include "framework/core/config/ConfigNode.h"

#include <optional>

namespace Nembrio::States {

// Names a sub-state that a main state brings along.
struct PreloadedSubstateInfo {
    std::string key;
};

// One main state.
struct StateData {
    std::string type; // the full name of its class
    std::string identifier;
    std::vector<std::string> scenes;                    // in the order of loading
    std::vector<PreloadedSubstateInfo> substatesConfig; // loaded with it and kept
    bool showLoadingWindow = true;
    int activeSceneIndex = 0;
    bool automaticallyHideLoadingWindow = true;      // else the state hides it
    bool clearMemoryImmediately = false;             // after the early release below
    bool releaseScenesBeforeLoadingNewState = false; // also those that the next state shares
    bool reuseInstanceObject = false;                // its object is kept for the next time

    bool Preloads(const std::string& substateKey) const;
};

// One sub-state.
struct SubStateData {
    std::string type;
    std::string key;
    std::vector<std::string> scenes;
    bool showLoadingWindow = false;
    bool preloadOnApplicationStart = false; // comes with the first state and stays
};

// Which states the game has. Of two entries with one key or class the first counts; look-ups that find none
// log an error.
class StatesConfigNode : public Config::ConfigNode {
    DESCRIBED(StatesConfigNode)

public:
    static constexpr const char* ConfigKey = "states";

    std::string initialState;
    bool showLoadingWindowOnShutdown = false;
    std::vector<StateData> states;
    std::vector<SubStateData> subStates;

    std::string Key() const override { return ConfigKey; }
    void OnDeserialization() override { isDefaultConfig = false; }
    bool IsDefaultConfig() const { return isDefaultConfig; } // the configuration has no such key

    // Copies, since a patch may change the lists in the middle of a switch.
    std::optional<StateData> GetStateData(const std::string& key) const;
    std::optional<SubStateData> GetSubstateData(const std::string& key) const;
    std::string GetStateKeyForType(const engine::Class& type, bool isSubstate) const;

private:
    bool isDefaultConfig = true;
};

} // namespace Nembrio::States
