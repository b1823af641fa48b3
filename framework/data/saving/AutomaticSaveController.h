#pragma once

#include "framework/data/saving/DataSaveController.h"

#include <unordered_map>

namespace Nembrio::Data {

// Saves containers without being asked, as their SavingMode says.
class AutomaticSaveController {
public:
    AutomaticSaveController(Properties& properties, const DataContainerControllers& controllers,
                            DataSaveController& saves)
        : properties(properties), controllers(controllers), saves(saves) {}

    void Initialize(Configuration::DataConfigNode& settings); // and follows its patches
    void Deinitialize();

private:
    void UpdateConfigSettings();
    void SaveContainers();
    void OnUpdate();
    void SaveLoadedContainers(bool isImmediate);
    void SaveLoaded(const DataContainerController& controller, bool isImmediate);
    void OnPropertyCreated(const engine::Ref<PropertyData>& record);
    void SaveOnChange(const PropertyData& record);

    Properties& properties;
    const DataContainerControllers& controllers;
    DataSaveController& saves;
    std::vector<engine::Subscription> triggers;
    std::unordered_map<std::string, engine::Subscription> watchedProperties; // by their keys
    double secondsUnsaved = 0;
    std::size_t nextToSave = 0; // container, once the time has come
};

} // namespace Nembrio::Data
