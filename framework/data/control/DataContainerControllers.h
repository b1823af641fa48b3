/*
 * Keeps the controllers of the data containers in one list and offers the operations that work on
 * one container by its key, on one profile across containers, or on everything. Most operations
 * report through a callback, so a caller must not take the work as finished when the method
 * returns. The constructor bundles the shared properties, events and conflict handling into
 * `surroundings`.
 */
#pragma once

#include "framework/data/control/DataContainerController.h"

namespace Nembrio::Data {

// The controllers of all containers, and what concerns several of them.
class DataContainerControllers {
public:
    using Controller = engine::Ref<DataContainerController>;

    DataContainerControllers(Properties& properties, DataEvents& events, DataConflictController& conflicts)
        : surroundings{properties, events, conflicts} {}

    void Initialize(const Configuration::DataContainerConfigurations& all);
    // Answers when the container is loaded, or at once when it isn't loaded automatically.
    void Add(const engine::Ref<Configuration::DataContainerConfiguration>& configuration,
             const std::string& profileIdentifier, Action done = {});

    // Hands out the live list, not a copy. AutomaticSaveController keeps an index into it from one
    // frame to the next, so removing or reordering entries would make it skip or repeat a
    // container.
    const std::vector<Controller>& All() const { return controllers; } // in the order of adding
    // Callers must test the result for null: a temporary property has an empty container key, and
    // the automatic save relies on finding no controller for it.
    Controller Find(std::string_view containerKey) const;

    void InitializeDataContainer(const std::string& containerKey, Callback callback);
    void DeinitializeDataContainer(const std::string& containerKey, Callback callback);

    void GetProfileState(const engine::Ref<IProfile>& profile, ProfileStateCallback callback) const;
    void GetProfileState(const engine::Ref<IProfile>& profile, const std::string& containerKey,
                         ProfileStateCallback callback) const;
    void GetProfilesStates(const std::vector<engine::Ref<IProfile>>& profiles,
                           ProfileStatesCallback callback) const;
    void ClearProfileData(const IProfile& profile, Callback callback);
    void ClearProfileData(const IProfile& profile, const std::string& containerKey, Callback callback);

    void ClearAll(Callback callback);
    void Clear(const std::string& containerKey, Callback callback);
    void DeleteProperties(const Records& records, bool isImmediate, Callback callback);

private:
    Controller FindOrWarn(const std::string& containerKey) const;
    Controller FindIdle(const std::string& containerKey, std::string_view verb) const;

    DataContainerController::Surroundings surroundings;
    std::vector<Controller> controllers;
};

} // namespace Nembrio::Data
