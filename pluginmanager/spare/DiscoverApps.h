#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Starts another firm's search for installed apps, and logs what it finds.
class DiscoverApps : public engine::Component {
    DESCRIBED(DiscoverApps)

public:
    void OnStarted() override;
    void InstalledApps(const std::string& found);
};

} // namespace PM
