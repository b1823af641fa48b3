#pragma once

#include "framework/networking/NetworkingTypes.h"

#include <optional>

namespace Nembrio::Networking::VeltranCore {

// All that it takes to find a room again; it is kept in the preferences.
struct ReconnectData {
    std::string roomName;
    std::string appID;
    std::string appUniqueName; // name and versions in one text
    RegionCode forcedRegion = RegionCode::none;

    static std::optional<ReconnectData> Load();
    void Store() const;
    static void Delete();
};

} // namespace Nembrio::Networking::VeltranCore
