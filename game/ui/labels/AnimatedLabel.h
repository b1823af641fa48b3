#pragma once

#include "framework/ui/localization/Label.h"
#include "game/ui/labels/CountAnimation.h"

namespace Lotmark {

// A label that counts up or down to its number with a pulse. Its key, if it has one, is not translated but is
// the format of the number: "x{0}".
class AnimatedLabel : public Nembrio::UI::Label {
    DESCRIBED(AnimatedLabel)

public:
    int Count() const { return count; }
    void SetCount(int value);
    void SetLabelText(std::string_view value);

    void OnCreated() override;
    void OnDisabled() override;

    bool animate = true;
    float textAnimationtime = 0.5f;   // seconds
    float scaleAnimationTime = 0.15f; // seconds, fewer than those
    float scaleFactor = 1;            // for a rise; its inverse for a fall

private:
    void ShowNumber(int number);

    int count = 0;
    CountAnimation animation;
    engine::Subscription languages;
};

} // namespace Lotmark
