#pragma once

#include "engine/ui/EventHandler.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

// Shows the frame rate, anew twice a second. It can be dragged out of the way.
class FPSLabel final : public Nembrio::UI::Label, public engine::EventHandler {
    DESCRIBED(FPSLabel)

public:
    bool enableFPS = true; // it is seen; it counts either way

    std::optional<float> Fps() const { return fps; } // none before the first reading

    void OnStarted() override;
    void OnDragBegin(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override;

private:
    void UpdateFrameCount();
    void ShowReading();
    std::optional<engine::Vector2> PointInParent(const engine::PointerEvent& e) const;

    float accum = 0; // of the rates of the frames since the last reading
    int frames = 0;
    float seconds = 0;
    std::optional<float> fps;
    int cachedFps = -1; // tenths
    engine::Vector2 beginDragOffset;
};

} // namespace Lotmark
