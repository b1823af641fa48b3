/*
 * Names the fields that are read from the emoticon settings, and loads an emoticon's picture when
 * it is first asked for.
 */
#include "game/multiplayer/emoticons/EmoticonConfig.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"

namespace Lotmark::Emoticons {

using namespace engine;

DESCRIBE(EmoticonType) {
    c.FIELD(id).FIELD(resourcePath).FIELD(available);
}

DESCRIBE(MessageDisplaySettings) {
    c.FIELD(showDuration).FIELD(raceDuration).FIELD(maxDistance).FIELD(orbitRadius).FIELD(positionOffset);
}

DESCRIBE(EmoticonConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(messageTemplatePath).FIELD(emoticons).FIELD(raceId);
    c.FIELD(settings).FIELD(emoticonMaxDistanceKey).FIELD(emoticonShowDurationKey);
}

const Ref<Sprite>& EmoticonType::Picture() {
    // A load that gives nothing leaves the picture empty, so the next call tries again.
    if (!picture) picture = resources.Load<Sprite>(resourcePath);
    return picture;
}

} // namespace Lotmark::Emoticons
