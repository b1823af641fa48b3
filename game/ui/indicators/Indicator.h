#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

// A badge with a count. It is hidden at 0 and asks for attention from a threshold on.
class Indicator final : public engine::Component {
    DESCRIBED(Indicator)

public:
    engine::Handle<Nembrio::UI::Label> label;
    engine::Handle<engine::Image> image;
    int tresholdToAnimate = 0;
    engine::Handle<Nembrio::Effects::Effect> effect; // none: the first one below

    int Value() const { return value; }
    void SetValue(int count);
    void Animate();
    void StopAnimate();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    int value = 0;
};

} // namespace Lotmark
