#pragma once

#include "engine/base/JsonValue.h"
#include "engine/base/OnlyOne.h"
#include "pluginmanager/common/AbstractManager.h"
#include "pluginmanager/common/Types.h"

namespace partners {
enum class SavedGameStatus : std::int32_t;
}

namespace PM {

class AndroidNativeDataStorageData;
class AndroidNativeDataStorageLoader;
class AndroidNativeDataStorageSaver;

// Numbers and texts that follow a signed-in player to his next machine. There are two copies of them: one on
// this machine, and one of what lies in the cloud. The first operation on a value starts it. Until a copy is
// there, nothing can be set and each value is its default.
class NativeDataStorage : public AbstractManager, public engine::OnlyOne<NativeDataStorage> {
    DESCRIBED(NativeDataStorage)

public:
    enum class SystemState : std::int32_t {
        Unavailable = 0,
        Initializing = 1,
        FetchingData = 2, // looks for the player's saved games
        DownloadingSave = 3,
        OfflineMode = 4, // values live on this machine
        Ready = 5        // values live in the cloud, as of the last Synchronize
    };
    enum class UserType : std::int32_t { New = 0, Old = 1, Unknown = 2 };
    enum class ResolveConflictType : std::int32_t { Default = 0, Developer = 1, User = 2 };
    enum class ErrorType : std::int32_t {
        TimeoutError = -1,
        InternalError = -2,
        AuthenticationError = -3,
        BadInputError = -4,
        SaveFailed = -5
    };

    inline static engine::Event<SystemState> StateChange;
    inline static engine::Event<ErrorType> ErrorOccurred;

    // Decides what holds when the same player's cloud has changed since this machine last saw it. Without a
    // resolver that is the cloud copy. The choice may come at any later time; a none empties the store.
    using Values = engine::JsonValue; // an object
    using Choice = std::function<void(Values)>;
    using Resolver = engine::Delegate<void(const Values& cloud, const Values& device, Choice choose)>;
    inline static Resolver ResolveConflict;
    // Other than Default, the resolver is asked even about a cloud copy whose date is damaged.
    inline static ResolveConflictType ResolveConflictMode = ResolveConflictType::Default;
    inline static bool ClearDataAfterLogout = true; // or the next player takes the values over

    // These start nothing.
    static SystemState State();
    static UserType TypeOfUser(); // New: he had nothing in the cloud
    static bool IsCloudAvailable() { return State() != SystemState::Unavailable; }

    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetString(const std::string& key, const std::string& value);
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetString(const std::string& key, const std::string& otherwise = "");
    static void RemoveKey(const std::string& key);

    static void Synchronize();  // stores what was set, in the cloud when Ready
    static void Reinitialize(); // reads the cloud copy again
    static void ResetValues();  // on this machine and in the cloud

    static Values CloudCopy();
    static Values DeviceCopy();

    // For its own parts
    void SetState(SystemState newState);
    void SetUserType(UserType type) { typeOfUser = type; }
    void ReportError(ErrorType error) { ErrorOccurred.Raise(error); }
    void GoOffline(ErrorType reason);
    bool HasWorked(partners::SavedGameStatus status); // a failure takes the store offline

    void OnCreated() override;

private:
    static NativeDataStorage& Running();
    Values* CurrentCopy(); // none while nothing can be read
    void Set(const std::string& key, const std::string& text);
    std::optional<std::string> Find(const std::string& key);

    void OnSignedIn();
    void OnSignInFailed();
    void OnSignedOut();
    void ForgetPlayer();
    void DropTransfers();

    SystemState state = SystemState::Initializing;
    UserType typeOfUser = UserType::Unknown;
    engine::Handle<AndroidNativeDataStorageData> data;
    engine::Handle<AndroidNativeDataStorageLoader> loader;
    engine::Handle<AndroidNativeDataStorageSaver> saver;
};

} // namespace PM
