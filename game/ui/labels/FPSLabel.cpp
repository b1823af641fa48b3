/*
 * Sums the rate of each frame and, once half a second of unscaled time has gathered, shows the
 * mean as text and colour. The counting hangs on the host's update event, while the drag handlers
 * move the label within its parent.
 */
#include "game/ui/labels/FPSLabel.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(FPSLabel) {
    c.Base<Nembrio::UI::Label, EventHandler>().FIELD(enableFPS);
}

void FPSLabel::OnStarted() {
    Core::TarselHost()->Update.Add(this, &FPSLabel::UpdateFrameCount);
    Object().SetActive(enableFPS);
}

void FPSLabel::UpdateFrameCount() {
    constexpr float refreshInterval = 0.5f; // seconds
    // A frame time of zero would divide by zero.
    if (Clock::UnscaledFrameTime() > 0) accum += 1 / Clock::UnscaledFrameTime();
    ++frames;
    seconds += Clock::UnscaledFrameTime();
    if (seconds >= refreshInterval) ShowReading();
}

// This is the mean of the rates: frames of 10 and 40 ms give (100 + 25) / 2 = 62.5. The caller has
// just counted a frame, so the divisor is at least 1.
void FPSLabel::ShowReading() {
    fps = std::exchange(accum, 0) / float(std::exchange(frames, 0));
    seconds = 0;
    int tenths = int(*fps * 10);
    // Readings of 59.91 and 59.94 both make 599, so the text is not set again.
    if (std::exchange(cachedFps, tenths) != tenths) SetTextDirectly(Format("{0:F1}", *fps));
    SetColor(*fps >= 50  ? engine::Color::Green()
             : *fps < 30 ? engine::Color::Red()
                         : engine::Color::Yellow());
}

std::optional<Vector2> FPSLabel::PointInParent(const PointerEvent& e) const {
    return Object().Parent()->Get<RectTransform>()->ToLocal(e.position, e.pressCamera);
}

void FPSLabel::OnDragBegin(PointerEvent& e) {
    // Keeps the gap between pointer and label, or the label would jump to the pointer when the
    // drag starts.
    if (auto point = PointInParent(e)) beginDragOffset = Rect().AnchoredPosition() - *point;
}

void FPSLabel::OnDrag(PointerEvent& e) {
    if (auto point = PointInParent(e)) Rect().SetAnchoredPosition(*point + beginDragOffset);
}

} // namespace Lotmark
