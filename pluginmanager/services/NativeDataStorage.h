#pragma once

#include "pluginmanager/common/Types.h"

namespace PM {

// Numbers and texts that follow a signed-in player to his next machine.
class NativeDataStorage {
public:
    enum class SystemState : std::int32_t {
        Unavailable = 0,
        Initializing = 1, // values can be neither read nor written
        FetchingData = 2,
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

    static SystemState State();
    static UserType TypeOfUser();
    static bool IsCloudAvailable();

    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetString(const std::string& key, const std::string& value);
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetString(const std::string& key, const std::string& otherwise = "");
    static void RemoveKey(const std::string& key);

    static void Synchronize();
    static void Reinitialize();
    static void ResetValues(); // on the machine and in the cloud
};

} // namespace PM
