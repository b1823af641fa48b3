/*
 * Fetches the saved game, compares its date with the last one seen here, and decides whether the
 * cloud's values, this machine's or a resolver's choice fill both copies. Each request is a
 * routine that waits for one cloud answer after another and stops at the first failed status. The
 * storage's state follows along, and a load that gets through ends in LoadComplete, which stores
 * the result before it reports Ready.
 */
#include "pluginmanager/services/AndroidNativeDataStorageLoader.h"

#include "engine/base/DateTime.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/services/AndroidNativeDataStorageData.h"
#include "pluginmanager/services/AndroidNativeDataStorageSaver.h"
#include "pluginmanager/services/CloudSave.h"
#include "pluginmanager/services/NativeDataStorage.h"

namespace PM {

using namespace engine;
using partners::SavedDataAnswer;
using partners::SavedGame;
using partners::SavedGameAnswer;
using partners::SavedGamesAnswer;

namespace {

void NoteList(const SavedGamesAnswer& listed) {
    PMLogger::Info([&] {
        return listed.status == partners::SavedGameStatus::Success
                   ? "-----> OnGetSavedCallback SUCCESS " + std::to_string(listed.games.size())
                   : "-----> OnGetSavedCallback FAILED OR CANCELED";
    });
}

void NoteTimes(DateTime ours, DateTime cloud) {
    PMLogger::Info([&] {
        return ours == cloud
                   ? "TimeStamp same"
                   : "TimeStamp not same, our: " + engine::ToText(ours) + " Cloud " + engine::ToText(cloud);
    });
}

} // namespace

DESCRIBE(AndroidNativeDataStorageLoader) {
    c.Base<Component>();
}

void AndroidNativeDataStorageLoader::OnCreated() {
    storage = Get<NativeDataStorage>();
    data = Get<AndroidNativeDataStorageData>();
    saver = Get<AndroidNativeDataStorageSaver>();
}

// Only one routine runs at a time, so two never change the copies in turns. The stop has to come
// first, or it would end the new work too.
void AndroidNativeDataStorageLoader::Do(Routine work) {
    StopRoutines();
    Start(std::move(work));
}

Routine AndroidNativeDataStorageLoader::GetCloudSaves() {
    storage->SetState(NativeDataStorage::SystemState::FetchingData);
    // The device copy is written before the first wait, so its values are kept however the cloud
    // answers.
    data->Store();
    Answer<SavedGameAnswer> looking = CloudSave::Look();
    SavedGameAnswer looked = co_await looking;
    if (!storage->HasWorked(looked.status)) co_return;
    Answer<SavedGamesAnswer> listing = CloudSave::ListAll();
    SavedGamesAnswer listed = co_await listing;
    NoteList(listed);
    if (!storage->HasWorked(listed.status)) co_return;

    auto found = std::ranges::find(listed.games, CloudSave::name, &SavedGame::name);
    const bool isNew = found == listed.games.end();
    storage->SetUserType(isNew ? NativeDataStorage::UserType::New : NativeDataStorage::UserType::Old);
    if (!isNew) NoteTimes(data->LastTimeSave(), found->lastModified);
    // The dates are compared for equality, not for which is later: with 10:00 seen here, a cloud
    // version of 9:00 is downloaded just like one of 11:00. isNew is tested first because found
    // then points past the end and can't be read.
    if (isNew || found->lastModified == data->LastTimeSave()) {
        data->online = data->offline;
        LoadComplete();
    } else {
        storage->SetState(NativeDataStorage::SystemState::DownloadingSave);
        co_await LoadGameData();
    }
}

Routine AndroidNativeDataStorageLoader::DeleteGame() {
    Answer<> answered;
    auto tell = [answered] { answered.Give(); };
    // Both subscriptions are made before the delete is asked for, since its event may be raised
    // during that call. Success and failure give the same answer, as the cloud is fetched again
    // either way.
    Subscription deleted = PluginManager::DeleteCloudSuccessEvent.Add(tell);
    Subscription failed = PluginManager::DeleteCloudFailEvent.Add(tell);
    const bool isSignedIn = PluginManager::GameCenterIsSignedIn();
    if (isSignedIn) storage->SetState(NativeDataStorage::SystemState::FetchingData);
    PluginManager::DeleteGame(CloudSave::name);
    co_await answered;
    if (isSignedIn) co_await GetCloudSaves();
}

Routine AndroidNativeDataStorageLoader::LoadGameData() {
    Answer<SavedGameAnswer> opening = CloudSave::Open();
    SavedGameAnswer opened = co_await opening;
    if (!storage->HasWorked(opened.status)) co_return;
    Answer<SavedDataAnswer> reading = CloudSave::Read(*opened.game);
    SavedDataAnswer read = co_await reading;
    if (!storage->HasWorked(read.status)) co_return;

    std::optional<JsonValue> cloud = ReadCloudCopy(read.data);
    // A copy with a damaged date goes the same way as one that can't be parsed: it is put aside,
    // and this machine's values stand.
    if (cloud && IsCorrupted(*cloud)) cloud.reset();
    // If the bytes can't be kept, the routine ends with both copies unchanged and without reaching
    // Ready.
    if (!cloud && !PutAside(read.data)) co_return;
    if (!cloud || cloud->Size() == 0) {
        data->online = data->offline;
    } else if (HasResolver()) {
        Answer<JsonValue> choice;
        NativeDataStorage::ResolveConflict(*cloud, data->offline,
                                           [choice](JsonValue values) { choice.Give(std::move(values)); });
        // The routine rests here until the resolver calls back, however long that takes.
        JsonValue chosen = co_await choice;
        // A choice of none becomes an empty object, so both copies remain objects.
        data->online = data->offline = chosen.IsNone() ? JsonValue::Object() : chosen;
        saver->Synchronize();
    } else {
        data->online = data->offline = *cloud;
    }
    // This must follow the assignments above, which replace whole objects and would wipe out the
    // new date. Once it is stored, the next Fetch finds equal dates and skips the download.
    data->SetLastTimeSave(opened.game->lastModified);
    LoadComplete();
}

// There are three outcomes: the values, an empty object when nothing was saved or the text is
// null, and none when the bytes are damaged. The caller puts only damaged ones aside.
std::optional<JsonValue> AndroidNativeDataStorageLoader::ReadCloudCopy(const Bytes& bytes) const {
    if (bytes.empty()) return JsonValue::Object(); // opened once, and never saved
    try {
        JsonValue values = JsonValue::Read(FromUtf16Bytes(bytes.data(), bytes.size()));
        PMLogger::Info([&] { return "#AS Download " + std::to_string(values.Size()) + " Items"; });
        if (values.IsNone()) return JsonValue::Object();
        if (values.Kind() == JsonKind::Object) return values;
        LogError("Error when parse the cloud save: it is no object");
    } catch (const JsonError& error) {
        LogError(std::string("Error when parse ") + error.what());
    }
    return std::nullopt;
}

bool AndroidNativeDataStorageLoader::IsCorrupted(const JsonValue& cloud) const {
    const bool isLeftToResolver = HasResolver() && NativeDataStorage::ResolveConflictMode !=
                                                       NativeDataStorage::ResolveConflictType::Default;
    // The date is judged only when an account is known and no resolver with a mode other than
    // Default will handle the copy. Then a date that is no integer makes the save corrupted, while
    // a missing one doesn't.
    if (data->AccountName().empty() || isLeftToResolver || data->IsDated(cloud)) return false;
    LogError("Save corrupted");
    return true;
}

// The next upload overwrites them. If they can't be kept, the store stays offline. An earlier file may hold
// more than this one, so none is replaced.
bool AndroidNativeDataStorageLoader::PutAside(const Bytes& damaged) {
    storage->GoOffline(NativeDataStorage::ErrorType::InternalError);
    std::string file = folders.data / "cloudsave.broken";
    // The first free name is taken: with cloudsave.broken and cloudsave.broken2 there already, the
    // bytes go to cloudsave.broken3.
    for (int i = 2; Exists(file); ++i) file = folders.data / ("cloudsave.broken" + std::to_string(i));
    FileResult kept = WriteBytes(file, damaged);
    if (!kept) LogError("The damaged cloud save could not be put aside: " + kept.Why());
    return static_cast<bool>(kept);
}

bool AndroidNativeDataStorageLoader::HasResolver() const {
    // Without a stored account name the device's values belong to no known player, so there is no
    // conflict to settle and the cloud's are taken over.
    return NativeDataStorage::ResolveConflict && !data->AccountName().empty();
}

// Only here it is certain whose values these are.
void AndroidNativeDataStorageLoader::LoadComplete() {
    // The name is set before Store, whose flush then covers it too. Ready comes last, so whoever
    // waits for it finds the values in place.
    data->SetAccountName(PluginManager::GetGameCenterPlayerName());
    data->Store();
    storage->SetState(NativeDataStorage::SystemState::Ready);
}

} // namespace PM
