/*
 * Reads the facts of the machine into one DeviceInfoData, which GetDeviceInfoData builds at its
 * first call and then shares with the judgement and the reports. IsGoodDevice holds these facts
 * against fixed minimums, and the Show methods write them through ShowDeviceLine to the log.
 * Screen size and resolution are read afresh for each report, while the diagonal stays as it was
 * when the data was built, so the two can differ after a change of resolution.
 */
#include "pluginmanager/common/DeviceInfo.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/render/Screen.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

namespace {

void ShowDeviceLine(const std::string& line) {
    PMLogger::Info("DeviceInfo : " + line);
}

std::string PictureSize() {
    return "Screen width x height: " + ToText(Screen::Width()) + " x " + ToText(Screen::Height());
}

std::string CurrentResolution() {
    Resolution now = Screen::Current();
    return "Screen current resolution: " + ToText(now.width) + " x " + ToText(now.height) + " @ " +
           ToText(now.refreshRate) + "Hz";
}

std::string YesNo(bool value) {
    return value ? "True" : "False";
}

// The first thing that a good device has more of; empty for a good one.
std::string Weakness(const DeviceInfoData& device) {
    struct Threshold {
        int value, least;
        const char* name;
    };
    // The order decides which shortage is named, as the first one ends the search: 2 cores and
    // 1000 MB of memory give "2 cores, good is: 4" and no word about memory. A value equal to its
    // minimum passes, so 4 cores, 1500 and 200 make a good device.
    for (const Threshold& each :
         {Threshold{device.processorCores, 4, " cores"}, Threshold{device.systemMemorySize, 1500, " memory"},
          Threshold{device.graphicsMemorySize, 200, " graphics memory"}}) {
        if (each.value < each.least)
            return ToText(each.value) + each.name + ", good is: " + ToText(each.least);
    }
    return "";
}

} // namespace

DeviceInfoData::DeviceInfoData() {
    Machine& machine = Device::Get<Machine>();
    GraphicsCard graphics = machine.Graphics();
    deviceName = machine.Name();
    deviceType = machine.Kind();
    deviceModel = machine.Model();
    processorFrequencyMHz = machine.ProcessorMHz();
    processorCores = machine.ProcessorCount();
    processorType = machine.Processor();
    systemMemorySize = machine.MemoryMB();
    graphicsMemorySize = graphics.memory;
    graphicsDeviceName = graphics.name;
    graphicsDeviceVendor = graphics.maker;
    graphicsDeviceType = graphics.interface;
    shadowSupport = graphics.hasShadows;
    screenDiagonal = GetScreenDiagonalInches();
    deviceOS = machine.System();
    // Needs deviceOS, so it has to stay below the line that fills it.
    deviceOSShort = ShortenDeviceOS(deviceOS);
    deviceOSFamily = machine.SystemFamily();
}

// Keeps what stands before the first slash, or the whole text when there is none, since substr
// then gets npos and takes everything. "iPhone OS 12" loses its spaces, becomes "iPhoneOS12" and
// ends as "iOS12".
std::string DeviceInfoData::ShortenDeviceOS(std::string_view system) {
    std::string shortened(system.substr(0, system.find('/')));
    return Replace(Replace(shortened, " ", ""), "iPhone", "i");
}

float DeviceInfoData::GetDPI() {
    return Screen::DotsPerInch();
}

float DeviceInfoData::GetScreenDiagonalInches() {
    // The diagonal in pixels divided by the pixels per inch: 1920 x 1080 at 400 dpi is about 2203
    // / 400 = 5.51 inches, which the next line rounds to 5.5.
    float inches = std::hypot(float(Screen::Width()), float(Screen::Height())) / GetDPI();
    float rounded = std::nearbyint(inches * 10) / 10;
    PMLogger::Info(
        [&] {
            return "DeviceInfoData : GetScreenDiagonalInches Screen.dpi: " + ToText(GetDPI()) +
                   ", diagonal: " + ToText(rounded) + ", precise: " + ToText(inches) +
                   ", Width x Height: " + ToText(Screen::Width()) + " x " + ToText(Screen::Height());
        },
        LogPriority::Low);
    return rounded;
}

std::string DeviceInfoData::ToString() const {
    return Join(
        std::vector<std::string>{
            "[DeviceInfoData 1.5.0]",
            "Device name: " + deviceName,
            "Device type: " + deviceType,
            "Device model: " + deviceModel,
            "Processor frequency: " + ToText(processorFrequencyMHz),
            "Processor type: " + processorType,
            "Processor cores: " + ToText(processorCores),
            "System memory: " + ToText(systemMemorySize),
            "Graphics memory: " + ToText(graphicsMemorySize),
            "Graphics device name: " + graphicsDeviceName,
            "Graphics device vendor: " + graphicsDeviceVendor,
            "Graphics device type: " + graphicsDeviceType,
            "Shadow support: " + YesNo(shadowSupport),
            "Device OS: " + deviceOS,
            "Device OS short: " + deviceOSShort,
            "Device OS family: " + deviceOSFamily,
            PictureSize(),
            CurrentResolution(),
            "Screen diagonal: " + ToText(screenDiagonal),
        },
        "\n");
}

const DeviceInfoData& DeviceInfo::GetDeviceInfoData() {
    // Building it also logs the diagonal, so that line turns up at whichever question comes first.
    static const DeviceInfoData device;
    return device;
}

bool DeviceInfo::IsGoodDevice(bool showDescription) {
    const DeviceInfoData& device = GetDeviceInfoData();
    std::string weakness = Weakness(device);
    // Asked without a description, it logs nothing of its own. ShowDeviceInfo relies on this when
    // it puts the verdict among its lines.
    if (!showDescription) return weakness.empty();
    std::string name = device.deviceName + ", " + device.deviceType + ", " + device.deviceModel;
    if (!weakness.empty()) {
        ShowDeviceLine("Weak device, has only " + weakness + ". Device: " + name);
        return false;
    }
    ShowDeviceLine("This is a good device. " + name);
    ShowDeviceShortInfo();
    return true;
}

void DeviceInfo::ShowDeviceInfo(bool allInOneDebug) {
    const DeviceInfoData& device = GetDeviceInfoData();
    std::vector<std::string> lines{
        "Processor type: " + device.processorType + ", cores: " + ToText(device.processorCores),
        "Graphics memory size: " + ToText(device.graphicsMemorySize),
        "Shadows support: " + YesNo(device.shadowSupport),
        "System memory: " + ToText(device.systemMemorySize),
        PictureSize(),
        CurrentResolution(),
        "Good device: " + YesNo(IsGoodDevice()),
    };
    // One entry with line breaks in it, instead of an entry for each line.
    if (allInOneDebug) return ShowDeviceLine(Join(lines, "\n"));
    for (const std::string& line : lines) ShowDeviceLine(line);
}

void DeviceInfo::ShowDeviceShortInfo() {
    const DeviceInfoData& device = GetDeviceInfoData();
    ShowDeviceLine("Processor cores: " + ToText(device.processorCores) +
                   ". System memory: " + ToText(device.systemMemorySize));
}

void DeviceInfo::ShowDeviceFullInfo() {
    ShowDeviceLine(GetDeviceInfoData().ToString());
}

int DeviceInfo::GetScreenWidthNative() {
    return Screen::WindowSize().first;
}

int DeviceInfo::GetScreenHeightNative() {
    return Screen::WindowSize().second;
}

int DeviceInfo::GetFontSizeForGUI() {
    // Taking the longer side makes the first limit the same in portrait and landscape. It grows
    // without a jump, as 770 / 70 is again 11. At 2400 x 1080 the longer side would allow 34, but
    // the height allows only 1080 / 39 = 27, so 27 is the answer.
    int longerSide = std::max(Screen::Width(), Screen::Height());
    int mostForTwoLines = std::max(Screen::Height() / 39, 1); // on a button, also of a wide screen
    return std::min(longerSide < 770 ? 11 : longerSide / 70, mostForTwoLines);
}

} // namespace PM
