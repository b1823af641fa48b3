#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/CoreService.h"

namespace Nembrio::Missions {

// Where missions are saved.
class MissionsSystemConfig : public Config::ConfigNode {
    DESCRIBED(MissionsSystemConfig)

public:
    static constexpr const char* DefaultKey = "MissionsSystem";

    std::string dataContainerKey;

    std::string Key() const override { return DefaultKey; }
};

// Names the data container of all missions and their parts.
class MissionsSystemModule : public virtual ICoreService {
public:
    virtual std::string DataContainerKey() const = 0;
};

// Reads the container's name from the configuration, and does not start when there is no such container.
class MissionsSystemService : public AsyncCoreService, public MissionsSystemModule {
    DESCRIBED(MissionsSystemService)

public:
    std::string DataContainerKey() const override { return config ? config->dataContainerKey : ""; }

private:
    void Initialize(std::function<void(bool)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;

    engine::Ref<MissionsSystemConfig> config;
};

} // namespace Nembrio::Missions
