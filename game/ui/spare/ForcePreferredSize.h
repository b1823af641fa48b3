#pragma once

#include "framework/ui/localization/Label.h"

namespace Lotmark {

// Gives the label of its object the size that its text prefers. A new text is first laid out in the size that
// the label was made with, and measured a frame later.
class ForcePreferredSize final : public engine::UiComponent {
    DESCRIBED(ForcePreferredSize)

public:
    bool setWidth = false;
    bool setHeight = false;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void TrackTextChanged();
    engine::Routine ApplyInNextFrame();

    engine::Handle<Nembrio::UI::Label> label;
    engine::Vector2 initialSizeDelta;
    std::string lastText;
    engine::RunningRoutine applying;
};

} // namespace Lotmark
