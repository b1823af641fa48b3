#pragma once

#include "framework/data/control/DataContainerControllers.h"

namespace Nembrio::Data {

class DataSaveController;

// Holds back requests to save and merges them for each container: until its batch window closes, or, when it
// has none, until somebody flushes it.
class SaveRequestBatcher {
public:
    SaveRequestBatcher(const DataContainerControllers& controllers, DataSaveController& saves)
        : controllers(controllers), saves(saves) {}

    void Initialize(); // copies the settings of the containers
    bool HasWindow(std::string_view containerKey) const {
        return batches.At(containerKey).window.has_value();
    }

    // An immediate request is saved at once and takes those that wait along.
    void BatchContainerSave(const std::string& containerKey, bool isImmediate, KeyCallback callback);
    void BatchPropertySave(const engine::Ref<PropertyData>& record, bool isImmediate, KeyCallback callback);

    void SaveBatchedRequestsForContainer(const std::string& containerKey, bool isImmediate);
    void SaveAllBatchedRequests();

private:
    struct PropertyRequest {
        engine::Ref<PropertyData> record;
        std::vector<KeyCallback> callbacks;
    };
    // Callbacks in the order of their requests, absent ones too.
    struct Requests {
        std::vector<KeyCallback> container;
        engine::OrderedMap<std::string, PropertyRequest> properties;

        void Answer(const std::string& containerKey, bool succeeded) const;
    };
    struct Batch {
        std::optional<float> window; // seconds
        Action closeWindow;          // what the host will call, while a window is open
        Requests requests;
    };

    void Schedule(const std::string& containerKey, bool isImmediate);

    const DataContainerControllers& controllers;
    DataSaveController& saves;
    engine::OrderedMap<std::string, Batch> batches; // by container key
};

} // namespace Nembrio::Data
