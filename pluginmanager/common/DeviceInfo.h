#pragma once

#include <string>

namespace PM {

// What the game runs on.
class DeviceInfoData {
public:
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
    float screenDiagonal = 5; // inches
    std::string deviceOS;
    std::string deviceOSShort;
    std::string deviceOSFamily;
};

// The same for everybody who asks, and what follows from it.
class DeviceInfo {
public:
    static const DeviceInfoData& GetDeviceInfoData();
    static bool IsGoodDevice(bool showDescription = false);

    static void ShowDeviceInfo(bool allInOneDebug = false);
    static void ShowDeviceShortInfo();
    static void ShowDeviceFullInfo();

    static int GetScreenWidthNative(); // of the window, in pixels
    static int GetScreenHeightNative();
    static int GetFontSizeForGUI(); // of the testers' screens
};

} // namespace PM
