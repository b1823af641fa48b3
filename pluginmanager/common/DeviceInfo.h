#pragma once

#include <string>
#include <string_view>

namespace PM {

// What the game runs on.
class DeviceInfoData {
public:
    DeviceInfoData();

    std::string ToString() const; // a line for each fact
    static std::string ShortenDeviceOS(std::string_view system);
    static float GetDPI();
    static float GetScreenDiagonalInches(); // to one decimal

    std::string deviceName;
    std::string deviceType; // "Desktop"
    std::string deviceModel;
    int processorFrequencyMHz = 0;
    int processorCores = 0;
    std::string processorType;
    int systemMemorySize = 0;   // MB
    int graphicsMemorySize = 0; // MB
    std::string graphicsDeviceName;
    std::string graphicsDeviceVendor;
    std::string graphicsDeviceType;
    bool shadowSupport = false;
    float screenDiagonal = 0; // inches
    std::string deviceOS;
    std::string deviceOSShort;
    std::string deviceOSFamily;
};

// The same for everybody who asks, and what follows from it. What it shows goes to the testers' log.
class DeviceInfo {
public:
    static const DeviceInfoData& GetDeviceInfoData(); // as it was at the first call
    static bool IsGoodDevice(bool showDescription = false);

    static void ShowDeviceInfo(bool allInOneDebug = false);
    static void ShowDeviceShortInfo();
    static void ShowDeviceFullInfo();

    static int GetScreenWidthNative(); // of the window, in pixels
    static int GetScreenHeightNative();
    static int GetFontSizeForGUI(); // of the testers' screens
};

} // namespace PM
