/*
 * Keeps one controller for each container key and passes requests on to them, either to one found
 * by key or to all. The list of data identifiers must be complete before controllers are added, so
 * Initialize comes before Add. Work over several containers goes by index through InTurn or
 * AllAtOnce, which join the single answers into one. The steps look up their controllers only when
 * they run, so the list must stay as it is until that joint answer.
 */
#include "framework/data/control/DataContainerControllers.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Data {

using namespace engine;
using Controller = DataContainerControllers::Controller;

void DataContainerControllers::Initialize(const Configuration::DataContainerConfigurations& all) {
    controllers.clear();
    // Collected here for all containers at once, because a controller copies the list into its
    // container when it makes it. One that starts during Add must already know those that are
    // added later.
    surroundings.dataIdentifiers.clear();
    for (const auto& configuration : all)
        surroundings.dataIdentifiers.push_back(configuration->uniqueDataIdentifier);
}

void DataContainerControllers::Add(const Ref<Configuration::DataContainerConfiguration>& configuration,
                                   const std::string& profileIdentifier, Action done) {
    Controller added = Make<DataContainerController>(configuration, profileIdentifier, surroundings);
    auto namesake = std::ranges::find(controllers, added->Key(), &DataContainerController::Key);
    // A controller with the same key is replaced where it stands, so keys stay unique and the
    // order is kept.
    if (namesake == controllers.end())
        controllers.push_back(added);
    else
        *namesake = added;
    if (!configuration->initializeAutomatically) return Tell(done);
    // The outcome is dropped: done only says that the attempt is over, so one container that fails
    // doesn't hold up whoever waits for it.
    InitializeDataContainer(added->Key(), [done](bool) { Tell(done); });
}

Controller DataContainerControllers::Find(std::string_view containerKey) const {
    auto found = std::ranges::find(controllers, containerKey, &DataContainerController::Key);
    return found == controllers.end() ? nullptr : *found;
}

Controller DataContainerControllers::FindOrWarn(const std::string& containerKey) const {
    Controller controller = Find(containerKey);
    if (!controller) Log::WarningFormat("Data Container '{0}' does not exist.", containerKey);
    return controller;
}

// None, with a warning, for one that is unknown or just starting.
Controller DataContainerControllers::FindIdle(const std::string& containerKey, std::string_view verb) const {
    // Only the start of the provider counts as busy here; a controller that is already initialized
    // is given out too.
    Controller controller = Find(containerKey);
    if (controller && !controller->IsInitializing()) return controller;
    Log::WarningFormat(controller ? "Cannot {0} data container '{1}' while it's being initialized."
                                  : "Cannot {0} data container '{1}'. Container with this key not found.",
                       verb, containerKey);
    return nullptr;
}

void DataContainerControllers::InitializeDataContainer(const std::string& containerKey, Callback callback) {
    Controller controller = FindIdle(containerKey, "initialize");
    if (!controller) return Tell(callback, false);
    // Raised before the controller decides, so it also comes for a container that is already
    // initialized and then answers false.
    surroundings.events.WillInitializeContainer.Raise(containerKey);
    controller->Initialize(std::move(callback));
}

void DataContainerControllers::DeinitializeDataContainer(const std::string& containerKey, Callback callback) {
    Controller controller = FindIdle(containerKey, "deinitialize");
    if (!controller) return Tell(callback, false);
    // The action may be stored in the controller itself, so it holds a plain pointer; a reference
    // would make the controller keep itself alive. The answer is true even if there was nothing to
    // stop.
    controller->AfterWrites([controller = controller.Get(), callback] {
        controller->Deinitialize();
        Tell(callback, true);
    });
}

void DataContainerControllers::GetProfileState(const Ref<IProfile>& profile,
                                               ProfileStateCallback callback) const {
    // The first container that holds something of the profile answers for all.
    auto ask = [=, this](std::size_t i, Callback goOn) {
        // With three containers of which the second holds data, that one answers the caller and
        // passes on false. The end callback then stays silent, so the caller hears only once.
        controllers[i]->IsProfileEmpty(profile->UniqueIdentifier(), [=](bool succeeded, bool isEmpty) {
            if (!isEmpty) Tell(callback, succeeded, {profile->Key(), false});
            goOn(isEmpty);
        });
    };
    InTurn(controllers.size(), ask, [=](bool areAllEmpty) {
        if (areAllEmpty) Tell(callback, true, {profile->Key(), true});
    });
}

void DataContainerControllers::GetProfileState(const Ref<IProfile>& profile, const std::string& containerKey,
                                               ProfileStateCallback callback) const {
    Controller controller = FindOrWarn(containerKey);
    // An unknown container is reported as a failure, so the "empty" beside it says nothing about
    // the profile.
    if (!controller) return Tell(callback, false, {profile->Key(), true});
    controller->IsProfileEmpty(profile->UniqueIdentifier(), [=](bool succeeded, bool isEmpty) {
        Tell(callback, succeeded, {profile->Key(), isEmpty});
    });
}

void DataContainerControllers::GetProfilesStates(const std::vector<Ref<IProfile>>& profiles,
                                                 ProfileStatesCallback callback) const {
    // Shared, because the answers can come after this method has returned. The profiles are asked
    // one after the other, so the states have their order.
    auto states = std::make_shared<std::vector<ProfileState>>();
    auto ask = [=, this](std::size_t i, Callback done) {
        GetProfileState(profiles[i], [=](bool succeeded, const ProfileState& state) {
            states->push_back(state);
            done(succeeded);
        });
    };
    InTurn(profiles.size(), ask, [=](bool succeeded) {
        // After a failure the caller gets no states rather than an incomplete list.
        if (!succeeded) states->clear();
        Tell(callback, succeeded, *states);
    });
}

void DataContainerControllers::ClearProfileData(const IProfile& profile, Callback callback) {
    // The identifier is copied, as the profile is only borrowed for this call and later steps may
    // run after it.
    auto clear = [this, identifier = profile.UniqueIdentifier()](std::size_t i, Callback done) {
        controllers[i]->ClearProfileData(identifier, done);
    };
    InTurn(controllers.size(), clear, std::move(callback));
}

void DataContainerControllers::ClearProfileData(const IProfile& profile, const std::string& containerKey,
                                                Callback callback) {
    Controller controller = FindOrWarn(containerKey);
    if (!controller) return Tell(callback, false);
    controller->ClearProfileData(profile.UniqueIdentifier(), std::move(callback));
}

void DataContainerControllers::ClearAll(Callback callback) {
    // Having nothing to clear counts as a failure here.
    if (controllers.empty()) return Tell(callback, false);
    auto clear = [this](std::size_t i, Callback done) {
        // The key is copied for the message, which may be written much later. The failure is
        // logged here because the joint answer doesn't say which container it came from.
        controllers[i]->DeleteAllProperties([key = controllers[i]->Key(), done](bool succeeded) {
            if (!succeeded) Log::ErrorFormat("Failed to delete properties in '{0}'", key);
            done(succeeded);
        });
    };
    AllAtOnce(controllers.size(), clear, std::move(callback));
}

void DataContainerControllers::Clear(const std::string& containerKey, Callback callback) {
    if (Controller controller = Find(containerKey))
        return controller->DeleteAllProperties(std::move(callback));
    Log::WarningFormat("'{0}' clear failed. Data Container '{1}' not found.", "DataService", containerKey);
    Tell(callback, false);
}

void DataContainerControllers::DeleteProperties(const Records& records, bool isImmediate, Callback callback) {
    using Group = std::pair<Controller, std::vector<std::string>>;
    // Gathers the keys by controller, so that each container is written once. If a, b and d belong
    // to one container and c to another, the groups are {a, b, d} and {c}, in the order in which
    // the containers first appear.
    std::vector<Group> groups;
    for (const auto& [key, record] : records) {
        Controller controller = Find(record->CurrentDataContainerKey());
        // Found while grouping, before any delete has started, so one record with an unknown
        // container leaves everything untouched.
        if (!controller) {
            Log::Warning(
                "Unable to remove all properties. Trying to remove properties from non existing containers.");
            return Tell(callback, false);
        }
        auto group = std::ranges::find(groups, controller, &Group::first);
        // Inserting can move the groups, so the iterator must be taken anew from the result.
        if (group == groups.end()) group = groups.insert(group, {controller, {}});
        group->second.push_back(key);
    }
    // Copies the groups, since later steps can run after this method has returned.
    auto erase = [=](std::size_t i, Callback done) {
        groups[i].first->DeleteProperties(groups[i].second, isImmediate, done);
    };
    InTurn(groups.size(), erase, std::move(callback));
}

} // namespace Nembrio::Data
