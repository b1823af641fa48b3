/*
 * Keeps key-value texts in a cloud copy and a device copy, and picks the one to use by its state.
 * Sign-in events drive that state: a sign-in starts the loader, while a failure or a sign-out
 * leads to OfflineMode. Reads and writes go through CurrentCopy, so they touch the cloud copy when
 * Ready, the device copy when offline and nothing in between. The loader and saver do the
 * transfers, which are stopped before data is cleared.
 */
#include "pluginmanager/services/NativeDataStorage.h"

#include "engine/base/Number.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/partners/GameServices.h"
#include "pluginmanager/services/AndroidGameCenterProvider.h"
#include "pluginmanager/services/AndroidNativeDataStorageData.h"
#include "pluginmanager/services/AndroidNativeDataStorageLoader.h"
#include "pluginmanager/services/AndroidNativeDataStorageSaver.h"

namespace PM {

using namespace engine;

DESCRIBE(NativeDataStorage) {
    c.Base<AbstractManager>();
}

DESCRIBE(NativeDataStorage::SystemState) {
    c.VALUE(Unavailable).VALUE(Initializing).VALUE(FetchingData);
    c.VALUE(DownloadingSave).VALUE(OfflineMode).VALUE(Ready);
}

DESCRIBE(NativeDataStorage::UserType) {
    c.VALUE(New).VALUE(Old).VALUE(Unknown);
}

NativeDataStorage& NativeDataStorage::Running() {
    // Creating the shared object runs OnCreated, which sets instance, so the dereference below
    // holds.
    if (!instance) Shared<NativeDataStorage>();
    return *instance;
}

void NativeDataStorage::OnCreated() {
    instance = this;
    data = Object().Add<AndroidNativeDataStorageData>();
    saver = Object().Add<AndroidNativeDataStorageSaver>();
    loader = Object().Add<AndroidNativeDataStorageLoader>();
    PMLogger::Info(IsCloudAvailable() ? "iCloud is available." : "iCloud is NOT available.");
    // The preference counts as enabled when it is missing; only a stored 0 begins offline.
    if (preferences.GetInt("GPGS_ENABLED", 1) == 0) GoOffline(ErrorType::AuthenticationError);
    PluginManager::LoggedOutGC.Add(this, &NativeDataStorage::OnSignedOut);
    PluginManager::LoginInGCSuccessfulEvent.Add(this, &NativeDataStorage::OnSignedIn);
    PluginManager::LoginInGCFailEvent.Add(this, &NativeDataStorage::OnSignInFailed);
    // A sign-in that happened before the handlers were added raises no event for them, so it is
    // caught up with here.
    if (PluginManager::GameCenterIsSignedIn()) OnSignedIn();
}

NativeDataStorage::SystemState NativeDataStorage::State() {
    return instance ? instance->state : SystemState::Initializing;
}

NativeDataStorage::UserType NativeDataStorage::TypeOfUser() {
    return instance ? instance->typeOfUser : UserType::Unknown;
}

NativeDataStorage::Values NativeDataStorage::CloudCopy() {
    // Asking for a copy doesn't start the store; before that the answer is an empty object.
    return instance ? instance->data->online : Values::Object();
}

NativeDataStorage::Values NativeDataStorage::DeviceCopy() {
    return instance ? instance->data->offline : Values::Object();
}

void NativeDataStorage::SetInt(const std::string& key, int value) {
    Running().Set(key, engine::ToText(value));
}

void NativeDataStorage::SetFloat(const std::string& key, float value) {
    Running().Set(key, engine::ToText(value));
}

void NativeDataStorage::SetString(const std::string& key, const std::string& value) {
    Running().Set(key, value);
}

int NativeDataStorage::GetInt(const std::string& key, int otherwise) {
    // A missing key becomes an empty text, which is no number, so it ends in the default just like
    // a stored text such as "abc".
    return ParseInt(Running().Find(key).value_or("")).value_or(otherwise);
}

float NativeDataStorage::GetFloat(const std::string& key, float otherwise) {
    return ParseFloat(Running().Find(key).value_or("")).value_or(otherwise);
}

std::string NativeDataStorage::GetString(const std::string& key, const std::string& otherwise) {
    return Running().Find(key).value_or(otherwise);
}

void NativeDataStorage::RemoveKey(const std::string& key) {
    if (Values* copy = Running().CurrentCopy()) copy->Remove(key);
}

void NativeDataStorage::Synchronize() {
    Running().saver->Synchronize();
}

void NativeDataStorage::Reinitialize() {
    // Running comes first because it creates the store if needed; the next line uses instance
    // directly. While FetchingData a download is already about to follow, so a second one isn't
    // started.
    const bool isAboutToLoad = Running().state == SystemState::FetchingData;
    if (!isAboutToLoad) instance->loader->Download();
}

void NativeDataStorage::ResetValues() {
    // The order matters: running transfers are stopped before the copies are cleared, and only
    // then does the loader delete the cloud save and fetch anew.
    Running().DropTransfers();
    instance->data->ClearAll();
    instance->loader->DeleteAndFetch();
}

NativeDataStorage::Values* NativeDataStorage::CurrentCopy() {
    // The single place that decides which copy is in force. A null result makes Set and RemoveKey
    // do nothing and Find return none.
    if (state == SystemState::Ready) return &data->online;
    return state == SystemState::OfflineMode ? &data->offline : nullptr;
}

void NativeDataStorage::Set(const std::string& key, const std::string& text) {
    Values* copy = CurrentCopy();
    if (!copy) return;
    copy->Set(key, text);
    // The time of the last save travels inside the values under this key, next to the game's own
    // keys.
    copy->Set("lastTimeTick", data->LastTimeSave().Ticks());
}

std::optional<std::string> NativeDataStorage::Find(const std::string& key) {
    const Values* copy = CurrentCopy();
    return copy && copy->Has(key) ? std::optional((*copy)[key].Text()) : std::nullopt;
}

void NativeDataStorage::SetState(SystemState newState) {
    // Listeners hear only of real changes, and the new state is already in place when they are
    // called.
    if (std::exchange(state, newState) != newState) StateChange.Raise(newState);
}

void NativeDataStorage::GoOffline(ErrorType reason) {
    // The state changes before the error is raised, so a listener that reads values on the error
    // gets the device copy.
    SetState(SystemState::OfflineMode);
    ReportError(reason);
}

bool NativeDataStorage::HasWorked(partners::SavedGameStatus status) {
    if (status == partners::SavedGameStatus::Success) return true;
    // The number is taken over as it is; a status of -1, for example, is reported as TimeoutError.
    GoOffline(static_cast<ErrorType>(status)); // both count their failures alike
    return false;
}

// The player may have changed while the game wasn't running.
void NativeDataStorage::OnSignedIn() {
    const std::string& owner = data->AccountName();
    // An empty owner means that the values belong to nobody yet, so they are kept for the player
    // who signs in. Values under another name are dropped before the fetch, or they would mix with
    // his.
    if (!owner.empty() && owner != PluginManager::GetGameCenterPlayerName()) ForgetPlayer();
    loader->Fetch();
}

void NativeDataStorage::OnSignInFailed() {
    PMLogger::Info("CloudSavesError: HandleLoginFailToGC");
    // The device copy becomes the current one below, so the data is stored before the switch.
    data->Store();
    GoOffline(ErrorType::AuthenticationError);
}

void NativeDataStorage::OnSignedOut() {
    if (!AndroidGameCenterProvider::IsCloudSaveEnabled()) return;
    ForgetPlayer();
    // Set before Synchronize, which stores in the cloud only when Ready; the signed-out player's
    // save there is left alone.
    SetState(SystemState::OfflineMode);
    Synchronize();
}

void NativeDataStorage::ForgetPlayer() {
    DropTransfers();
    // The name is cleared even if the values stay, which lets the next player take them over
    // without OnSignedIn dropping them.
    data->SetAccountName("");
    if (ClearDataAfterLogout) data->ClearDevice();
}

// Their answers would bring back what has just been cleared, or give it to the next player.
void NativeDataStorage::DropTransfers() {
    loader->StopRoutines();
    saver->StopRoutines();
}

} // namespace PM
