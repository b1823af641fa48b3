#pragma once

#include <array>
#include <string_view>

namespace Nembrio {

// The kind of system that the program was built for. Servers and saves know these numbers.
class Platform {
public:
    enum : int {
        MissingPlatformFile = -2,
        Unknown = 0,
        iOS = 1,
        tvOS = 2,
        Android = 3,
        Amazon = 4,
        Windows = 5,
        WindowsStore = 5,
        macOS = 7,
        WindowsStandalone = 8,
        Linux = 9,
        WebGL = 10,
        SamsungTV = 11,
        Switch = 12,
    };
    static constexpr std::array<int, 11> AllPlatforms = {
        iOS, tvOS, Amazon, Android, WindowsStore, macOS, WindowsStandalone, Linux, WebGL, SamsungTV, Switch};
    static constexpr std::string_view PlatformFileResourcePath = "Core/BuildDefines/platformInfo";

    static int Current();
    static std::string_view CurrentPlatformName() { return GetPlatformName(Current()); }
    static std::string_view GetPlatformName(int platform);

    static int ReadPlatformFile();
    static void ReloadCurrentPlatformFile() { current = ReadPlatformFile(); }

private:
    inline static int current = -1; // below 0: not found yet
};

} // namespace Nembrio
