#pragma once

#include "framework/ui/localization/Label.h"
#include "game/ui/labels/CountAnimation.h"

namespace Lotmark {

// Shows an amount in a label, grouped in thousands as the player's language does, and counts to a new one
// with a beat.
class DisplayItemCount : public engine::Component {
    DESCRIBED(DisplayItemCount)

public:
    int Count() const { return count; }
    void SetCount(int value);
    void SetLabelText(std::string_view value);

    void OnCreated() override;
    void OnDisabled() override { animation.Finish(); }

    engine::Handle<Nembrio::UI::Label> label; // none: that of its object
    bool animate = true;
    float baseAnimationtime = 0.5f; // seconds
    float animationDelay = 0.5f;    // seconds; for those who set the count to read
    float scaleFactor = 1.25f;      // for a rise; else its inverse
    std::string displayFormat;      // key of a text with a place for the amount; empty: the bare amount

private:
    Nembrio::UI::Label& Target();
    void ShowNumber(int number);

    int count = 0;
    CountAnimation animation;
};

} // namespace Lotmark
