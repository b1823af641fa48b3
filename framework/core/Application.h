#pragma once

#include <string>

namespace Nembrio::Orvane {

// The folders of the application and how it runs. `main` has them taken from the engine before anything else
// needs them.
struct Application {
    static void CacheRuntimeValues();

    inline static bool IsBatchMode = false; // without window
    inline static std::string DataPath;
    inline static std::string PersistentDataPath;
    inline static std::string TemporaryCachePath;
    inline static std::string StreamingAssetsPath; // read-only data of the installation

    static constexpr bool ApplicationIsPlaying = true;
    static constexpr bool IsDevelopmentBuild = false;
};

} // namespace Nembrio::Orvane
