#pragma once

#include "framework/data/saving/SaveRequestBatcher.h"

#include <map>

namespace Nembrio::Data {

// Turns requests into saves and reports them. A request waits in the batcher while its container batches or
// is being saved, and a property that has moved is saved in its new container before the old one drops it.
class DataSaveController {
public:
    DataSaveController(Properties& properties, const DataContainerControllers& controllers,
                       DataEvents& events)
        : properties(properties), controllers(controllers), events(events), batcher(controllers, *this) {}

    void Initialize(std::string internalContainerKey);

    void SaveProperty(const std::string& key, bool isImmediate, KeyCallback callback = {});
    void SaveContainer(const std::string& key, bool isImmediate, KeyCallback callback = {});
    void SaveAll(bool isImmediate, Callback callback); // but the internal container

    // Starts what waits in the batcher, for one container or for all. The second goes on until nothing is
    // being written any more.
    void StartWaitingSaves(const std::string& containerKey);
    void FinishSaves(Action done);

private:
    friend class SaveRequestBatcher;

    // These start now, whatever else runs.
    void SavePropertyExplicit(const engine::Ref<PropertyData>& record, DataContainerController& controller,
                              bool isImmediate, Callback callback);
    void SavePropertiesExplicit(const RecordList& records, DataContainerController& controller,
                                bool isImmediate, Callback callback);
    void SaveContainerExplicit(DataContainerController& controller, bool isImmediate, Callback callback);
    void SaveAllContainerProperties(DataContainerController& controller, bool isImmediate, Callback callback);
    void PerformMovedPropertiesSave(bool isImmediate, Callback callback);
    std::vector<std::string> ContainersOfMoves() const;

    bool MustWait(const DataContainerController& controller);
    void SetSaveStatus(const std::string& containerKey, bool isSaving);
    void ReportProperty(const std::string& key, bool succeeded);
    void ReportContainer(const std::string& key, bool succeeded);

    Properties& properties;
    const DataContainerControllers& controllers;
    DataEvents& events;
    SaveRequestBatcher batcher;
    std::string internalContainerKey;
    std::map<std::string, int> runningSaves; // by container key
};

} // namespace Nembrio::Data
