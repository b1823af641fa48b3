/*
 * Collects requests by container and turns them into one save each. Every new request goes through
 * Schedule, which saves at once, opens a window with a timer of the host, or leaves the request
 * until a flush. All of these end in SaveBatchedRequestsForContainer, which empties the batch and
 * calls back into the save controller. The result then goes to every callback that was merged.
 */
#include "framework/data/saving/SaveRequestBatcher.h"

#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/data/saving/DataSaveController.h"

namespace Nembrio::Data {

using namespace engine;

void SaveRequestBatcher::Initialize() {
    for (const auto& controller : controllers.All()) {
        const Configuration::DataContainerConfiguration& settings = controller->Settings();
        // Cuts the duration to whole milliseconds, with one as the least: 1.2345 seconds become
        // 1.234, and 0.0004 become 0.001 instead of 0.
        float milliseconds = std::max(1.0f, std::trunc(settings.saveBatchingDuration * 1000));
        Batch& batch = batches[controller->Key()];
        batch.window = settings.enableSaveBatching ? std::optional(milliseconds / 1000) : std::nullopt;
    }
}

void SaveRequestBatcher::BatchContainerSave(const std::string& containerKey, bool isImmediate,
                                            KeyCallback callback) {
    Log::InfoFormat(isImmediate ? "Saving all batched request immediately for container '{0}'"
                                : "Batching save container request for container '{0}'",
                    containerKey);
    // Added even when the callback is absent, because a list that is not empty is the only sign
    // that the whole container was requested.
    batches.At(containerKey).requests.container.push_back(std::move(callback));
    Schedule(containerKey, isImmediate);
}

void SaveRequestBatcher::BatchPropertySave(const Ref<PropertyData>& record, bool isImmediate,
                                           KeyCallback callback) {
    Log::InfoFormat(isImmediate ? "Saving all batched request immediately for container of property '{0}'"
                                : "Batching save property request for property '{0}'",
                    record->key);
    std::string containerKey = record->CurrentDataContainerKey();
    // A second request for the same property joins the first entry, so the property is saved once
    // and both callbacks are answered.
    PropertyRequest& request = batches.At(containerKey).requests.properties[record->key];
    request.record = record;
    request.callbacks.push_back(std::move(callback));
    Schedule(containerKey, isImmediate);
}

void SaveRequestBatcher::Schedule(const std::string& containerKey, bool isImmediate) {
    if (isImmediate) return SaveBatchedRequestsForContainer(containerKey, true);
    Batch& batch = batches.At(containerKey);
    // Such a request is here because its container is being saved; the flush at the end of that
    // save picks it up.
    if (!batch.window) return;
    // The host keeps no time during a pause.
    if (application.IsPaused()) return SaveBatchedRequestsForContainer(containerKey, false);
    // A later request joins the open window without extending it. With a window of 0.25 seconds,
    // requests at 0 and at 0.2 are both saved at 0.25.
    if (batch.closeWindow) return;
    batch.closeWindow = {controllers.Find(containerKey).Get(), [this, containerKey] {
                             batches.At(containerKey).closeWindow = nullptr; // nothing is left to cancel
                             SaveBatchedRequestsForContainer(containerKey, false);
                         }};
    Core::TarselHost()->InvokeAfterRealtime(batch.closeWindow, *batch.window);
}

// Does nothing when no request waits, so each finished save can call it without checking first.
void SaveRequestBatcher::SaveBatchedRequestsForContainer(const std::string& containerKey, bool isImmediate) {
    Batch* batch = batches.Find(containerKey);
    if (!batch || (batch->requests.container.empty() && batch->requests.properties.Empty())) return;
    Action timer = std::exchange(batch->closeWindow, nullptr);
    if (timer) Core::TarselHost()->CancelInvokeAfter(timer);

    // The batch is emptied before the save starts. Requests made during the save then form a new
    // batch, and a flush from within it cannot send the same ones twice. The shared pointer keeps
    // them alive until the answer.
    auto requests = std::make_shared<Requests>(std::exchange(batch->requests, {}));
    DataContainerControllers::Controller controller = controllers.Find(containerKey);
    Callback answer = [=](bool succeeded) { requests->Answer(containerKey, succeeded); };
    if (!requests->container.empty()) {
        Log::InfoFormat("Executing batched save call for container '{0}'", containerKey);
        // A container save includes its properties, so their requests need no save of their own
        // and get the result of the container. The Explicit methods are used because the public
        // ones could put the request back into the batcher.
        return saves.SaveContainerExplicit(*controller, isImmediate, answer);
    }
    RecordList records;
    for (const auto& [key, request] : requests->properties) records.push_back(request.record);
    saves.SavePropertiesExplicit(records, *controller, isImmediate, answer);
}

void SaveRequestBatcher::SaveAllBatchedRequests() {
    // Batches are added only in Initialize, so saves that finish during this loop do not change
    // the map it walks.
    for (const auto& [containerKey, batch] : batches) SaveBatchedRequestsForContainer(containerKey, true);
}

void SaveRequestBatcher::Requests::Answer(const std::string& containerKey, bool succeeded) const {
    for (const auto& [key, request] : properties) {
        for (const KeyCallback& callback : request.callbacks) Tell(callback, key, succeeded);
    }
    for (const KeyCallback& callback : container) Tell(callback, containerKey, succeeded);
}

} // namespace Nembrio::Data
