/*
 * Turns events of the host and of properties into saves, according to each container's saving
 * mode. Quit, pause and loss of focus save the automatic containers at once, while a timer goes
 * through the loaded ones in turn. Aggressive containers are also saved property by property, on
 * creation and on each reported change of value, through the subscriptions in `watchedProperties`.
 * Initialize needs the controllers to be in place, as it counts them and watches the records they
 * already have.
 */
#include "framework/data/saving/AutomaticSaveController.h"

#include "engine/base/Clock.h"
#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"

namespace Nembrio::Data {

using namespace engine;

namespace {

// Seconds. With the time for writing, a crash costs less than a minute of play.
constexpr double SaveInterval = 55;

// Aggressive containers count as automatic too, so they take part in the timed saves as well as
// saving on change.
bool IsAutomatic(const DataContainerController& controller) {
    return controller.Settings().savingMode != SavingMode::ManualOnly;
}

bool IsAggressive(const DataContainerController& controller) {
    return controller.Settings().savingMode == SavingMode::Aggresive;
}

} // namespace

void AutomaticSaveController::Initialize(Configuration::DataConfigNode& settings) {
    Log::Info("Attaching automatic save events..");
    auto count = [&](auto isMeant) {
        return std::ranges::count_if(controllers.All(), [&](const auto& each) { return isMeant(*each); });
    };
    Log::InfoFormat("Attaching automatic save events for '{0}' minimal containers.", count(IsAutomatic));
    Log::InfoFormat("Attaching automatic save events for '{0}' aggressive containers.", count(IsAggressive));
    Orvane::ITarselHostService& host = *Core::TarselHost();
    // The handlers capture `this`, so their subscriptions are kept here and dropped in
    // Deinitialize.
    triggers.push_back(host.Update.Add([this] { OnUpdate(); }));
    triggers.push_back(host.ApplicationQuit.Add([this] { SaveContainers(); }));
    // The game hears of the quit later than we do and may change values then, before the host stops.
    triggers.push_back(host.Disable.Add([this] {
        if (application.IsQuitting()) SaveLoadedContainers(true);
    }));
    triggers.push_back(host.ApplicationPause.Add([this](bool isPaused) {
        if (isPaused) SaveContainers();
    }));
    triggers.push_back(host.ApplicationFocus.Add([this](bool hasFocus) {
        if (!hasFocus) SaveContainers();
    }));
    triggers.push_back(properties.PropertyCreated.Add(
        [this](const Ref<PropertyData>& record) { OnPropertyCreated(record); }));
    triggers.push_back(properties.PropertyRemoved.Add(
        [this](const Ref<PropertyData>& record) { watchedProperties.erase(record->key); }));
    triggers.push_back(settings.UpdatedExternally.Add([this] { UpdateConfigSettings(); }));
    // Covers the records that exist already; later ones come in through PropertyCreated.
    UpdateConfigSettings();
}

void AutomaticSaveController::Deinitialize() {
    triggers.clear();
    watchedProperties.clear();
}

void AutomaticSaveController::UpdateConfigSettings() {
    // Starts afresh because a patch may have changed the saving modes; a container that is no
    // longer aggressive must lose its watches.
    watchedProperties.clear();
    for (const auto& controller : controllers.All()) {
        if (!IsAggressive(*controller)) continue;
        for (const Ref<PropertyData>& record : properties.GetRecords(controller->Key()))
            SaveOnChange(*record);
    }
}

void AutomaticSaveController::SaveContainers() {
    for (const auto& controller : controllers.All()) {
        if (IsAutomatic(*controller)) saves.SaveContainer(controller->Key(), true);
    }
}

// Lists and records change without telling anybody, so only encoding shows whether a container has changed.
// The disk isn't touched for a text that is the same.
void AutomaticSaveController::OnUpdate() {
    // With three containers, the first frame at or past 55 seconds saves number 0, the next two
    // frames save 1 and 2, and the fourth resets both counters. The time until the next round
    // counts from that reset.
    secondsUnsaved += Clock::UnscaledFrameTime();
    if (secondsUnsaved < SaveInterval) return;
    // One container a frame: all at once would be seen as a jerk.
    if (nextToSave < controllers.All().size()) return SaveLoaded(*controllers.All()[nextToSave++], false);
    secondsUnsaved = 0;
    nextToSave = 0;
}

void AutomaticSaveController::SaveLoadedContainers(bool isImmediate) {
    for (const auto& controller : controllers.All()) SaveLoaded(*controller, isImmediate);
}

void AutomaticSaveController::SaveLoaded(const DataContainerController& controller, bool isImmediate) {
    // Unlike SaveContainers, this passes over containers that are not initialized. In a timed
    // round such a container still uses up its frame.
    if (IsAutomatic(controller) && controller.IsInitialized())
        saves.SaveContainer(controller.Key(), isImmediate);
}

void AutomaticSaveController::OnPropertyCreated(const Ref<PropertyData>& record) {
    // A temporary property has an empty container key, finds no controller and is left alone.
    auto controller = controllers.Find(record->CurrentDataContainerKey());
    if (!controller || !IsAggressive(*controller)) return;
    Log::InfoFormat("Saving property '{0}' in container '{1}' because it was just created.", record->key,
                    controller->Key());
    saves.SaveProperty(record->key, true);
    SaveOnChange(*record);
}

void AutomaticSaveController::SaveOnChange(const PropertyData& record) {
    // Assigning under the same key replaces an earlier watch, so a property has one at most. The
    // handler holds copies of both keys and does not depend on `record` staying alive; the
    // container key serves only the log, as the save goes by property key.
    watchedProperties[record.key] = record.property->SmartPropertyValueChanged.Add(
        [this, key = record.key, containerKey = record.CurrentDataContainerKey()](ISmartProperty&) {
            Log::InfoFormat("Saving property '{0}' in container '{1}' because its value changed.", key,
                            containerKey);
            saves.SaveProperty(key, true);
        });
}

} // namespace Nembrio::Data
