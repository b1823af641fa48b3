#pragma once

#include "engine/base/Files.h"

#include <vector>

namespace engine {

// Other programs of the machine: the one that opens addresses, and apps by their id.
class Apps {
public:
    virtual ~Apps() = default;
    static Apps& StandIn();

    // Opens a safe web address, a mailto address, and the store page behind market://details?id=. Anything
    // else is refused. False when nothing opened.
    virtual bool OpenAddress(std::string_view address) = 0;

    virtual bool IsInstalled(std::string_view id) = 0;
    virtual bool Open(std::string_view id) = 0;
};

// The apps of a desktop. Those that count as installed stand in installed-apps.txt in the data folder, one id
// a line, and may change while the game runs. Without a window, addresses are only noted.
class DesktopApps : public Apps {
public:
    static DesktopApps& Get();

    bool OpenAddress(std::string_view address) override;
    bool IsInstalled(std::string_view id) override;
    bool Open(std::string_view id) override;

    std::vector<std::string> opened; // addresses and ids

protected:
    static Path InstalledFile();
    static std::vector<std::string> Installed();
    // Whose store page the address names; none when it names another kind of place.
    static std::optional<std::string_view> StoreIdOf(std::string_view address);
};

} // namespace engine
