#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Emoticons {

// Lets the button on its object send an emoticon.
class EmoticonButtonBinding final : public engine::Component {
    DESCRIBED(EmoticonButtonBinding)

public:
    std::string emoticonId;
    std::string binding;                      // the key that sends it at once
    engine::Handle<engine::SceneObject> glow; // marks the one that the gamepad would send

    void OnClick();

    void OnStarted() override;
};

// Takes its object away while an emoticon is not on offer.
class EmoticonVisibilityCheck final : public engine::Component {
    DESCRIBED(EmoticonVisibilityCheck)

public:
    std::string emoticonId;

    void RunCheck();
};

} // namespace Lotmark::Emoticons
