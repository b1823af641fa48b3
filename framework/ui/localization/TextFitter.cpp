#include "framework/ui/localization/TextFitter.h"

namespace Nembrio::Localization {

using namespace engine;

namespace {

constexpr int wrapStep = 6;    // pixels by which each trial's lines are shorter, at least
constexpr float slack = 0.01f; // a box that a layout made to measure may be off by rounding

} // namespace

TextFitter::TextFitter(const engine::Font& font, const LabelBox& box, float lineHeightOffset)
    : font(font), box(box) {
    float sizeScale = float(box.fontSize) / float(font.NativeSize());
    widthScale = font.IsScalable() ? 1 : sizeScale;
    lineHeight =
        (font.LineHeight() + (font.IsScalable() ? lineHeightOffset : 0)) * sizeScale * box.lineSpacing;
}

TextFitter::Fit TextFitter::Shrink(std::string_view text) const {
    return Finish(Paragraph(text, font, box));
}

// Tries ever shorter lines. The scale does not grow steadily with that, so the search goes on for the length
// of a word after the last gain.
TextFitter::Fit TextFitter::WrapAndShrink(std::string_view text, int maxLines) const {
    const Paragraph unwrapped(text, font, box);
    const int allowedMisses = unwrapped.LongestWordLength() / wrapStep + 1;
    Paragraph best = unwrapped;
    Paragraph trial;
    float bestScale = GetResizeScale(best);
    int misses = 0;
    int target = unwrapped.LongestLineLength() - wrapStep;
    while (bestScale < 1 && target > unwrapped.LongestWordLength() + wrapStep) {
        unwrapped.Wrap(target, trial);
        if (maxLines > 0 && trial.Lines() > maxLines) break;
        target = std::min(trial.LongestLineLength(), target) - wrapStep;
        float scale = GetResizeScale(trial);
        if (scale < bestScale && ++misses > allowedMisses) break;
        if (scale <= bestScale) continue;
        std::swap(best, trial);
        bestScale = scale;
        misses = 0;
    }
    return Finish(best);
}

Vector2 TextFitter::CalculateBounds(const Paragraph& paragraph) const {
    return {float(paragraph.Width()) * widthScale, float(paragraph.Lines()) * lineHeight};
}

float TextFitter::GetResizeScale(const Paragraph& paragraph) const {
    auto scale = [](float room, float size) { return size > 0 ? (room + slack) / size : 1; };
    Vector2 bounds = CalculateBounds(paragraph);
    return std::clamp(std::min(scale(box.maximumSize.x, bounds.x), scale(box.maximumSize.y, bounds.y)), 0.f,
                      1.f);
}

TextFitter::Fit TextFitter::Finish(const Paragraph& paragraph) const {
    return {paragraph.BuildText(), GetResizeScale(paragraph), CalculateBounds(paragraph)};
}

} // namespace Nembrio::Localization
