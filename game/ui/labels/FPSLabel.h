#pragma once

#include "framework/ui/localization/Label.h"

namespace Lotmark {

// Shows the frame rate, anew twice a second.
class FPSLabel final : public Nembrio::UI::Label {
    DESCRIBED(FPSLabel)

public:
    bool enableFPS = true; // it is seen; it counts either way

    std::optional<float> Fps() const { return fps; } // none before the first reading

    void OnStarted() override;

private:
    void UpdateFrameCount();
    void ShowReading();

    float accum = 0; // of the rates of the frames since the last reading
    int frames = 0;
    float seconds = 0;
    std::optional<float> fps;
    int cachedFps = -1; // tenths
};

} // namespace Lotmark
