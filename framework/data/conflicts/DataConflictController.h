#pragma once

#include "framework/core/worker/Semaphore.h"
#include "framework/data/conflicts/DataConflict.h"
#include "framework/data/containers/DataContainer.h"

namespace Nembrio::Data {

// Gathers what providers report while any of them checks its data, offers it to the game as one conflict,
// and tells when all have carried out the choice.
class DataConflictController {
public:
    DataConflictController(IDataService& service, const Profiles& profiles)
        : service(service), profiles(profiles) {}

    // The containers whose settings say whether their copies are made readable before an offer.
    void Initialize(Configuration::DataContainerConfigurations containers) {
        configurations = std::move(containers);
    }
    void Deinitialize() { subscriptions.clear(); }
    void Watch(const std::string& containerKey, const engine::Ref<DataContainer>& container);

    bool IsResolvingConflict() const { return pendingStatus != nullptr; }

private:
    void OnConflict(const std::string& containerKey, const engine::Ref<DataContainer>& container,
                    const ProviderConflicts& providers, const ConflictChoices& choices);
    void OnChecked();
    void OnResolutionFinished(const std::string& containerKey, bool requiresCoreRestart,
                              const std::string& error);
    void Offer();
    void OfferEachContainer(const engine::Ref<DataConflict>& conflict);

    IDataService& service;
    const Profiles& profiles;
    Configuration::DataContainerConfigurations configurations;
    std::vector<engine::Subscription> subscriptions;
    Semaphore runningChecks;
    engine::Ref<DataConflict> pendingConflict;               // not offered yet
    engine::Ref<DataConflictResolutionStatus> pendingStatus; // of the one offered last
};

} // namespace Nembrio::Data
