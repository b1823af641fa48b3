#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// Base of settings whose templates lie in one folder.
class ResourcePathConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(ResourcePathConfig)

public:
    std::string resourceFolder;
};

// Base of settings that place things in rect groups, such as the maps'.
class RectGroupConfig : public ResourcePathConfig {
    DESCRIBED(RectGroupConfig)

public:
    std::string Key() const override { return "rectGroupConfig"; }

    std::string rectSpriteTemplatePath;
};

// Can be handed other settings while it runs.
template <class Config>
class IConfigUpdate {
public:
    virtual ~IConfigUpdate() = default;
    virtual void UpdateConfig(engine::Ref<Config> config) = 0;
};

} // namespace Lotmark
