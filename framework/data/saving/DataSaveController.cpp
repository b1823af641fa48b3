/*
 * Decides for each request to save whether it starts now, waits in the batcher or needs a chain
 * over several containers, and reports the outcome through events and callbacks. Requests by key
 * go to the batcher when their container has a batch window or a counted save is running.
 * Otherwise they go to the Explicit methods, which start at once and also receive the merged
 * requests of the batcher. When a container takes part in a move, those methods hand over to
 * PerformMovedPropertiesSave. A finished save flushes what has gathered for its container
 * meanwhile.
 */
#include "framework/data/saving/DataSaveController.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utilities/ExtensionMethods.h"

namespace Nembrio::Data {

using namespace engine;
using Controller = DataContainerControllers::Controller;

// Has to run after the controllers are set up and before the first save, because the batcher makes
// one batch for each existing controller here and later lookups count on finding it.
void DataSaveController::Initialize(std::string internalKey) {
    internalContainerKey = std::move(internalKey);
    batcher.Initialize();
}

void DataSaveController::SaveProperty(const std::string& key, bool isImmediate, KeyCallback callback) {
    Log::InfoFormat("Save Data Property '{0}'", key);
    Ref<PropertyData> record = properties.GetPropertyData(key);
    if (!record || record->CurrentDataContainerKey().empty()) {
        Log::WarningFormat(record ? "Property '{0}' is a temporary property and as such cannot be saved."
                                  : "Property '{0}' not found.",
                           key);
        return Tell(callback, key, false);
    }
    Controller controller = controllers.Find(record->CurrentDataContainerKey());
    if (!controller) {
        Log::ErrorFormat("Cannot save property '{0}' because data container '{1}' does not exist.", key,
                         record->CurrentDataContainerKey());
        return Tell(callback, key, false);
    }
    // The batcher keeps the bare callback, since it supplies the key itself when it answers. A
    // direct save reports only success or failure, so WithKey has to add the key.
    if (MustWait(*controller)) return batcher.BatchPropertySave(record, isImmediate, std::move(callback));
    SavePropertyExplicit(record, *controller, isImmediate, WithKey(key, std::move(callback)));
}

void DataSaveController::SaveContainer(const std::string& key, bool isImmediate, KeyCallback callback) {
    Log::InfoFormat("Save Data Container '{0}'", key);
    Controller controller = controllers.Find(key);
    if (!controller) {
        Log::ErrorFormat("Unknown Data Container '{0}'", key);
        return Tell(callback, key, false);
    }
    if (MustWait(*controller)) return batcher.BatchContainerSave(key, isImmediate, std::move(callback));
    SaveContainerExplicit(*controller, isImmediate, WithKey(key, std::move(callback)));
}

// Containers that must wait go to the batcher one by one. If any of the others takes part in a
// move, the chain of moves runs first and the plain containers follow only when it succeeds;
// otherwise they are left unsaved and that step answers false.
void DataSaveController::SaveAll(bool isImmediate, Callback callback) {
    std::vector<Controller> batched;
    std::vector<Controller> plain;
    bool hasMoves = false;
    for (const Controller& controller : controllers.All()) {
        if (controller->Key() == internalContainerKey) continue;
        if (MustWait(*controller))
            batched.insert(batched.begin(), controller);
        else if (properties.WasPropertyMovedToOrFromContainer(controller->Key()))
            hasMoves = true;
        else
            plain.push_back(controller);
    }
    // Copies what it captures, because after a chain of moves it can run when SaveAll has long
    // returned.
    auto savePlain = [=, this](Callback done) {
        Log::Info("Save all properties");
        // Refers to locals of the enclosing call, so AllAtOnce must start every step before it
        // returns and must not keep this function.
        auto save = [&](std::size_t i, Callback saved) {
            SaveContainerExplicit(*plain[i], isImmediate, saved);
        };
        AllAtOnce(plain.size(), save, done);
    };
    // One step for each batched container, and a last one for all others.
    auto save = [&](std::size_t i, Callback done) {
        if (i < batched.size())
            return batcher.BatchContainerSave(
                batched[i]->Key(), isImmediate,
                [done](const std::string&, bool succeeded) { done(succeeded); });
        if (!hasMoves) return savePlain(done);
        PerformMovedPropertiesSave(isImmediate,
                                   [=](bool succeeded) { succeeded ? savePlain(done) : done(false); });
    };
    // With two batched containers there are three steps: 0 and 1 go to the batcher, 2 handles
    // moves and plain containers.
    AllAtOnce(batched.size() + 1, save, std::move(callback));
}

void DataSaveController::StartWaitingSaves(const std::string& containerKey) {
    batcher.SaveBatchedRequestsForContainer(containerKey, true);
}

// One flush is not enough, since a save that ends can start further ones. So this waits for one
// busy container and then begins again from the top, until a pass finds none that is writing.
void DataSaveController::FinishSaves(Action done) {
    batcher.SaveAllBatchedRequests();
    auto busy = std::ranges::find_if(controllers.All(), &DataContainerController::IsWriting);
    if (busy == controllers.All().end()) return Tell(done);
    (*busy)->AfterWrites([this, done] { FinishSaves(done); });
}

// Leaves the count of running saves alone, unlike the saves of several properties or a whole
// container, so it does not by itself make later requests for the container wait.
void DataSaveController::SavePropertyExplicit(const Ref<PropertyData>& record,
                                              DataContainerController& controller, bool isImmediate,
                                              Callback callback) {
    Log::InfoFormat("Save Property Explicit '{0}'", record->key);
    if (properties.WasPropertyMovedToOrFromContainer(controller.Key()))
        return SavePropertiesExplicit({record}, controller, isImmediate, std::move(callback));
    events.WillSaveProperty.Raise(record->key);
    SaveCallback saved = [=, this, containerKey = controller.Key()](bool succeeded,
                                                                    const std::string& error) {
        ReportProperty(record->key, succeeded);
        Tell(callback, succeeded);
        if (!error.empty())
            events.DataSaveError.Raise(
                Format("DataService failed to save property '{0}' with error:\n{1}.", record->key, error));
        batcher.SaveBatchedRequestsForContainer(containerKey, isImmediate);
    };
    controller.SaveProperty(record, isImmediate, saved);
}

void DataSaveController::SavePropertiesExplicit(const RecordList& records,
                                                DataContainerController& controller, bool isImmediate,
                                                Callback callback) {
    // The lambdas below capture by value, which copies the string and the records behind these
    // references. They can therefore run after the caller's own objects are gone.
    const std::string& containerKey = controller.Key();
    Callback report = [=, this](bool succeeded) {
        for (const Ref<PropertyData>& record : records) ReportProperty(record->key, succeeded);
        Tell(callback, succeeded);
    };
    for (const Ref<PropertyData>& record : records) events.WillSaveProperty.Raise(record->key);
    // The chain writes whole containers, so it covers these records without being given them; only
    // the report still needs them.
    if (properties.WasPropertyMovedToOrFromContainer(containerKey))
        return PerformMovedPropertiesSave(isImmediate, report);

    Log::InfoFormat("Saving '{0}' {1} in container '{2}'", records.size(),
                    records.size() == 1 ? "property" : "properties", containerKey);
    SetSaveStatus(containerKey, true);
    controller.SaveProperties(records, isImmediate, [=, this](bool succeeded, const std::string&) {
        // Lowered before the report, so that a callback which asks for another save finds the
        // container free if nothing else is saving it.
        SetSaveStatus(containerKey, false);
        report(succeeded);
        // A container without a batch window has no timer. Requests that came in during this save
        // would stay in the batcher if nothing flushed them here.
        batcher.SaveBatchedRequestsForContainer(containerKey, isImmediate);
    });
}

void DataSaveController::SaveContainerExplicit(DataContainerController& controller, bool isImmediate,
                                               Callback callback) {
    Log::InfoFormat("Save Data Container Explicit '{0}'", controller.Key());
    if (!properties.WasPropertyMovedToOrFromContainer(controller.Key()))
        return SaveAllContainerProperties(controller, isImmediate, std::move(callback));
    PerformMovedPropertiesSave(isImmediate, [this, key = controller.Key(), callback](bool succeeded) {
        ReportContainer(key, succeeded);
        Tell(callback, succeeded);
    });
}

// Does not look at moves, which lets it serve both as the plain save of a container and as a
// single step in the chain of moves.
void DataSaveController::SaveAllContainerProperties(DataContainerController& controller, bool isImmediate,
                                                    Callback callback) {
    const std::string& key = controller.Key();
    events.WillSaveContainer.Raise(key);
    SetSaveStatus(key, true);
    controller.SaveAllProperties(isImmediate, [=, this](bool succeeded, const std::string& error) {
        SetSaveStatus(key, false);
        ReportContainer(key, succeeded);
        if (!succeeded)
            events.DataSaveError.Raise(
                Format("DataService failed to save data container '{0}' with error:\n{1}.", key, error));
        Tell(callback, succeeded);
        batcher.SaveBatchedRequestsForContainer(key, isImmediate);
    });
}

// Each container is on the disk before the next one begins. After a failure the moves stay listed.
void DataSaveController::PerformMovedPropertiesSave(bool isImmediate, Callback callback) {
    std::vector<std::string> keys = ContainersOfMoves();
    // A move that comes in between is not in this order, which then has to be made anew.
    auto isOutdated = [this, moveCount = properties.MoveCount()] {
        return properties.MoveCount() != moveCount;
    };
    auto save = [=, this](std::size_t i, Callback done) {
        controllers.Find(keys[i])->CanSave([=, this](bool canSave) {
            // A move that arrives during the chain stops it before the next container. The false
            // is then only a signal to stop: the end of the chain checks for new moves first and
            // starts over instead of reporting a failure.
            if (!canSave || isOutdated()) return done(false);
            SaveAllContainerProperties(*controllers.Find(keys[i]), isImmediate, done);
        });
    };
    // All containers of the chain are marked before the first is written, so that new requests for
    // the later ones wait as well.
    for (const std::string& key : keys) SetSaveStatus(key, true);
    InTurn(keys.size(), save, [=, this](bool succeeded) {
        for (const std::string& key : keys) SetSaveStatus(key, false);
        if (isOutdated()) {
            PerformMovedPropertiesSave(isImmediate, callback);
        } else {
            // Reached only when no move was added meanwhile, so no move is dropped that this chain
            // did not take into account.
            if (succeeded) properties.ForgetMoves();
            Tell(callback, succeeded);
        }
        for (const std::string& key : keys) batcher.SaveBatchedRequestsForContainer(key, isImmediate);
    });
}

// Destinations before their sources.
std::vector<std::string> DataSaveController::ContainersOfMoves() const {
    std::vector<std::string> keys;
    for (const Controller& controller : controllers.All()) {
        if (properties.WasPropertyMovedToOrFromContainer(controller->Key()))
            keys.push_back(controller->Key());
    }
    // For a property that moved from A to B, asking for A yields B, so B is written while A still
    // has its stored copy. A destination without a controller is not saved at all and therefore
    // sets no order.
    auto destinations = [&](const std::string& source) {
        std::vector<std::string> found;
        for (const Properties::Move& move : properties.MovedProperties()) {
            const std::string& destination = move.record->CurrentDataContainerKey();
            if (move.source == source && controllers.Find(destination)) found.push_back(destination);
        }
        return found;
    };
    return ExtensionMethods::TopologicalSort(keys, destinations, false);
}

// Cannot be const, because looking up a container that was never saved adds a count of 0 for it.
bool DataSaveController::MustWait(const DataContainerController& controller) {
    return batcher.HasWindow(controller.Key()) || runningSaves[controller.Key()] > 0;
}

// This is a count and not a flag because saves of one container can nest. In a chain of moves it
// rises to 1 for the whole chain, to 2 while the container itself is written, then falls back to 1
// and at the end to 0.
void DataSaveController::SetSaveStatus(const std::string& containerKey, bool isSaving) {
    int total = runningSaves[containerKey] += isSaving ? 1 : -1;
    Log::InfoFormat("Set save status of '{0}' to '{1}'. Total '{2}'.", containerKey, isSaving, total);
}

void DataSaveController::ReportProperty(const std::string& key, bool succeeded) {
    (succeeded ? events.SavingPropertySucceeded : events.SavingPropertyFailed).Raise(key);
}

void DataSaveController::ReportContainer(const std::string& key, bool succeeded) {
    (succeeded ? events.SavingContainerSucceeded : events.SavingContainerFailed).Raise(key);
}

} // namespace Nembrio::Data
