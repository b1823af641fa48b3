/*
 * Sets the range of the negative bar and colours it by how full it is. SetSlider hands the
 * configured maximum to SetLimit, which sets the range, then the value, and then subscribes Blend
 * to further changes. As the value is set before that, SetLimit also calls Blend once itself.
 */
#include "game/missions/scoring/ComfortPointsSlider.h"

#include "engine/ui/Image.h"
#include "framework/ui/controls/Slider.h"
#include "game/missions/scoring/ComfortPointsConfig.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ComfortPointsSlider) {
    c.Base<Component>().FIELD(negativePointsSlider).FIELD(positivePointsSlider).FIELD(okImage);
    c.FIELD(warningImage).FIELD(backgroundImage).FIELD(easyWarningColor);
}

void ComfortPointsSlider::SetSlider() {
    Ref<ComfortPointsConfig> config = ComfortPointsConfig::Get();
    if (!config) return;
    SetLimit(config->maxNegativePoints);
    if (positivePointsSlider) positivePointsSlider->SetMaxValue(float(config->maxPositivePoints));
}

void ComfortPointsSlider::SetLimit(int maximum) {
    Ref<ComfortPointsConfig> config = ComfortPointsConfig::Get();
    if (!config || !negativePointsSlider) return;
    // At least 1, because Blend divides by this range.
    negativePointsSlider->SetMaxValue(float(std::max(maximum, 1)));
    negativePointsSlider->SetValue(float(config->NegativePoints()->Value())); // the old range may have cut it
    if (!okImage || !warningImage) return;
    following = negativePointsSlider->ValueChanged.Add({this, &ComfortPointsSlider::Blend});
    Blend(negativePointsSlider->Value());
}

void ComfortPointsSlider::Blend(float negativePoints) {
    float t = negativePoints / negativePointsSlider->MaxValue();
    Color ok = okImage->Color(), warning = warningImage->Color();
    // With a maximum of 20, a value of 5 gives t = 0.25, halfway from ok to easy; 15 gives 0.75,
    // halfway from easy to warning.
    Color blended =
        t <= 0.5f ? Lerp(ok, easyWarningColor, 2 * t) : Lerp(easyWarningColor, warning, 2 * t - 1);
    // Only the alpha of these two images changes, so the next call can still read the end colours
    // from them.
    ok.a = 1 - t;
    warning.a = t;
    blended.a = 1;
    okImage->SetColor(ok);
    warningImage->SetColor(warning);
    if (backgroundImage) backgroundImage->SetColor(blended);
}

} // namespace Lotmark
