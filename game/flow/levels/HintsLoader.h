#pragma once

#include "engine/scene/Component.h"
#include "game/flow/levels/HintsConfigNode.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// While its window shows, it gives changing tips that fit the level, and at last a warning.
class HintsLoader final : public engine::Component {
    DESCRIBED(HintsLoader)

public:
    engine::Handle<Nembrio::UI::Label> label;

    void LoadHint();

    void OnEnabled() override;
    void OnFrame() override;

private:
    void UpdateCurrentHints();
    std::string GetRandomHintLocaleKey() const;

    engine::Ref<HintsConfigNode> hintsConfig;
    std::optional<HintCategory> currentHintsCategory;
    std::vector<Hint> currentHints, friendsHints;
    bool isRotating = false;
    float currentTime = 0;      // seconds since the last change
    float totalCurrentTime = 0; // up to it
};

} // namespace Lotmark
