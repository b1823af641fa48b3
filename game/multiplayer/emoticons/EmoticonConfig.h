#pragma once

#include "engine/base/Vector3.h"
#include "framework/core/config/ConfigNode.h"

namespace engine {
class Sprite;
}

namespace Lotmark::Emoticons {

// One picture that players can send each other.
class EmoticonType final : public engine::Described {
    DESCRIBED(EmoticonType)

public:
    std::string id;
    std::string resourcePath;
    bool available = true;

    const engine::Ref<engine::Sprite>& Picture(); // loaded once; may be none

private:
    engine::Ref<engine::Sprite> picture;
};

// Where bubbles stand, and for how long.
struct MessageDisplaySettings {
    float showDuration = 0; // seconds
    float raceDuration = 0; // seconds of the flag: a friend may still be on his way back to town
    float maxDistance = 0;  // metres within which others see one, and may race its sender
    float orbitRadius = 0;  // metres from the sender's car towards the viewer's
    engine::Vector3 positionOffset;
};

// content/Core/config/emoticons.json.
class EmoticonConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(EmoticonConfig)

public:
    static constexpr const char* configKey = "lotmark_emoticon";

    std::string messageTemplatePath;
    std::vector<engine::Ref<EmoticonType>> emoticons;
    std::string raceId; // two who show it to each other are taken to a race
    MessageDisplaySettings settings;
    // Remote values that replace two of the settings.
    std::string emoticonMaxDistanceKey = "EmoticonMaxDistance";
    std::string emoticonShowDurationKey = "EmoticonShowDuration";

    std::string Key() const override { return configKey; }
};

} // namespace Lotmark::Emoticons
