#include "pluginmanager/common/DeviceInfo.h"

namespace PM {

const DeviceInfoData& DeviceInfo::GetDeviceInfoData() {
    static const DeviceInfoData none;
    return none;
}

bool DeviceInfo::IsGoodDevice(bool) {
    return false;
}

void DeviceInfo::ShowDeviceInfo(bool) {}

void DeviceInfo::ShowDeviceShortInfo() {}

void DeviceInfo::ShowDeviceFullInfo() {}

int DeviceInfo::GetScreenWidthNative() {
    return 0;
}

int DeviceInfo::GetScreenHeightNative() {
    return 0;
}

int DeviceInfo::GetFontSizeForGUI() {
    return 0;
}

} // namespace PM
