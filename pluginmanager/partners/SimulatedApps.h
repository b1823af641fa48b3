#pragma once

#include "engine/device/Apps.h"

namespace partners {

// A machine on which the promoted games can be installed: their store pages open, and so do they.
class SimulatedApps : public engine::DesktopApps {
public:
    static SimulatedApps& Get();

    bool OpenAddress(std::string_view address) override;
    bool Open(std::string_view id) override;

    void SetInstalled(std::string_view id, bool isInstalled);
};

} // namespace partners
