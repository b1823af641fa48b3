/*
 * Takes over the fill of a slider and draws it from the middle outwards. OnCreated detaches and
 * anchors the fill; each late frame then works out the length per unit and resizes the fill if the
 * result has changed.
 */
#include "game/ui/controls/TwoSideSlider.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TwoSideSlider) {
    c.Base<UiComponent>().FIELD(axis).FIELD(changeColor).FIELD(positiveColor).FIELD(negativeColor);
}

void TwoSideSlider::OnCreated() {
    UiComponent::OnCreated();
    slider = Get<Nembrio::UI::Slider>();
    Handle<RectTransform> area = slider->FillRect();
    // The fill has to be fetched before the slider is made to let go of it.
    fill = area->Get<Image>();
    slider->SetFillRect(nullptr); // or the slider would go on filling it from its end
    bool isLevel = axis == Axis::Horizontal;
    area->SetAnchors(isLevel ? Vector2{0.5f, 0} : Vector2{0, 0.5f},
                     isLevel ? Vector2{0.5f, 1} : Vector2{1, 0.5f});
    // The pivot sits on the fill's starting edge, so a half turn flips it to the other side of the
    // middle.
    area->SetPivot(isLevel ? Vector2{0, 0.5f} : Vector2{0.5f, 0});
    area->SetAnchoredPosition({});
}

void TwoSideSlider::OnLateFrame() {
    SetSizeAndPivot();
    UpdateSliderSense();
}

void TwoSideSlider::SetSizeAndPivot() {
    float range = slider->MaxValue() - slider->MinValue();
    float length = axis == Axis::Horizontal ? Rect().Size().x : Rect().Size().y;
    // A length of 200 for values from -1 to 1 gives 100 per unit; a value of -0.5 then makes a
    // fill of 50, turned by 180 degrees.
    sliderSize = range > 0 ? length / range : 0;
}

void TwoSideSlider::UpdateSliderSense() {
    float length = sliderSize * slider->Value();
    // shownLength starts empty, so the first frame draws even a length of 0.
    if (std::exchange(shownLength, length) == length) return;
    bool isPositive = length > 0;
    fill->Rect().SetLocalRotation(Quaternion::Euler(0, 0, isPositive ? 0 : 180));
    fill->Rect().SetSize(axis, std::abs(length));
    if (changeColor) fill->SetColor(isPositive ? positiveColor : negativeColor);
}

} // namespace Lotmark
