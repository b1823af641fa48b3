/*
 * Leads a data conflict from the providers to the game and the outcome back again. Reports that
 * arrive during overlapping checks are merged into pendingConflict; when the last check ends, the
 * requested copies are initialized and the conflict is offered through the service's events. From
 * then on pendingStatus counts the providers' results, and the final event is raised when the last
 * one is in. A provider has to announce a check before it reports its end, because the two events
 * raise and release the same semaphore.
 */
#include "framework/data/conflicts/DataConflictController.h"

#include "framework/core/logging/Log.h"
#include "framework/data/containers/DataContainerUtility.h"

namespace Nembrio::Data {

using namespace engine;

namespace {

constexpr const char* LegacyOffer = "SignalDataConflictLegacy";

void ReportMissingListener(std::string_view place, std::string_view event) {
    Log::ErrorFormat("{0} {1} Data Conflict occured, but {2} event is not subscribed to. This will cause "
                     "unexpected behaviour of data. Make sure you subscribe to {2} event at initialization.",
                     "DataService", place, event);
}

} // namespace

// The handlers hold a plain pointer to the controller, so the subscriptions must not outlive it.
void DataConflictController::Watch(const std::string& containerKey, const Ref<DataContainer>& container) {
    IDataProvider& provider = *container->provider;
    subscriptions.push_back(provider.WillCheckDataConflict.Add([this] { runningChecks.Raise(); }));
    subscriptions.push_back(provider.DataConflictChecked.Add([this] { OnChecked(); }));
    // The binding stores the key and a reference to the container, which keeps the container alive
    // for as long as the handler is.
    subscriptions.push_back(provider.DataUpdateConflict.Add(
        std::bind_front(&DataConflictController::OnConflict, this, containerKey, container)));
    subscriptions.push_back(provider.DataConflictResolutionFinished.Add(
        std::bind_front(&DataConflictController::OnResolutionFinished, this, containerKey)));
}

void DataConflictController::OnConflict(const std::string& containerKey, const Ref<DataContainer>& container,
                                        const ProviderConflicts& providers, const ConflictChoices& choices) {
    ConflictingCopies copies;
    for (const auto& [profile, pair] : providers) {
        // A provider that names itself as the current side is already served by the watched
        // container. Any other provider needs a new container that reads the same format.
        Ref<DataContainer> current =
            pair.current == container->provider ? container : container->CreateAlike(pair.current);
        copies.Add(profile, {current, container->CreateAlike(pair.alternative)});
    }
    // The first report opens the collection, and those of other containers join it until it is
    // offered.
    if (!pendingConflict) pendingConflict = Make<DataConflict>();
    pendingConflict->Set(containerKey, Make<DataContainerConflict>(profiles, std::move(copies), choices));
}

void DataConflictController::OnChecked() {
    runningChecks.Release();
    // With two checks running, the end of the first leaves the semaphore locked and stops here;
    // the end of the second goes on, provided that some provider reported a conflict.
    if (runningChecks.IsLocked() || !pendingConflict) return;
    std::vector<Ref<IReadonlyDataContainer>> copies;
    for (const auto& configuration : configurations) {
        Ref<DataContainerConflict> conflict = pendingConflict->Find(configuration->key);
        if (conflict && configuration->initializeConflictingContainers)
            conflict->AddUninitializedCopies(copies);
    }
    Callback prepared(&service, [this](bool areReadable) {
        if (!pendingConflict) return; // a later check was quicker
        if (areReadable) return Offer();
        Log::Error("Failed to initialize container during conflict resolution.");
        pendingConflict->ConflictResolutionFailed();
    });
    DataContainerUtility::InitializeContainersSequentially(std::move(copies), prepared);
}

void DataConflictController::Offer() {
    // The member is emptied before any event is raised, so a conflict reported from inside a
    // listener starts a new collection and leaves this one unchanged.
    Ref<DataConflict> conflict = std::exchange(pendingConflict, nullptr);
    pendingStatus = Make<DataConflictResolutionStatus>(*conflict); // a listener may choose at once
    if (service.DataConflictLegacy.HasHandlers()) OfferEachContainer(conflict);
    if (!service.DataConflict.HasHandlers())
        return ReportMissingListener("SignalPendingDataConflict", "DataConflict");
    service.DataConflict.Raise(conflict);
}

void DataConflictController::OfferEachContainer(const Ref<DataConflict>& conflict) {
    Log::Info(LegacyOffer);
    // Read once and captured below, so the copies handed out belong to the profile that was
    // checked, even if the current one changes during initialization.
    std::string profileKey = service.CurrentProfileKey();
    std::vector<Ref<IReadonlyDataContainer>> copies;
    for (const auto& [key, part] : conflict->DataContainersConflicts()) {
        // One container without a conflict in this profile ends the whole legacy offer. No legacy
        // event has been raised by then, as that happens only in the callback.
        if (!part->ProfileConflictExists(profileKey))
            return Log::Error("Unable to resolve conflict. DataConflictLegacy does not support projects with "
                              "multiple profiles. Use DataConflict instead.");
        conflict->Find(key)->AddUninitializedCopies(copies);
    }
    Log::InfoFormat("{0} initialize '{1}' before signaling DataConflictLegacy.", LegacyOffer, copies.size());
    // The captured reference keeps the conflict alive, since Offer has already taken it out of
    // pendingConflict.
    Callback prepared(&service, [this, conflict, profileKey](bool areReadable) {
        Log::InfoFormat("{0} initialize result is '{1}'.", LegacyOffer, areReadable);
        if (!areReadable) conflict->ConflictResolutionFailed();
        for (const auto& [key, part] : conflict->DataContainersConflicts()) {
            // Each closure owns a reference to its part, so the listener may choose long after the
            // loop has ended, and its choice concerns that container alone.
            service.DataConflictLegacy.Raise(
                key, part->GetCurrentReadOnlyDataContainer(profileKey),
                part->GetAlternativeReadOnlyDataContainer(profileKey),
                [part = part] { part->UseCurrentData(); }, [part = part] { part->UseAlternativeData(); });
        }
    });
    DataContainerUtility::InitializeContainersSequentially(std::move(copies), prepared);
}

void DataConflictController::OnResolutionFinished(const std::string& containerKey, bool requiresCoreRestart,
                                                  const std::string& error) {
    // Without an offered conflict there is nothing to count against, so the report is dropped.
    if (!pendingStatus) return;
    pendingStatus->Count(containerKey, requiresCoreRestart, error);
    if (!pendingStatus->IsComplete()) return;
    // Cleared before the event, so IsResolvingConflict already answers false inside the listener,
    // and also when nobody listens.
    Ref<DataConflictResolutionStatus> status = std::exchange(pendingStatus, nullptr);
    if (!service.DataConflictResolutionFinished.HasHandlers())
        return ReportMissingListener("DataContainerControllerOnDataConflictResolutionFinished",
                                     "DataConflictResolutionFinished");
    service.DataConflictResolutionFinished.Raise(status);
}

} // namespace Nembrio::Data
