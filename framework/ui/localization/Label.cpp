/*
 * Joins a text element to a controller that decides which text, font and size it shows. Calls for
 * a new text, parameters or number go straight to the controller; a changed setting or rectangle
 * only marks it dirty. The results come back through ShowFont, ApplyScale and ShowText, which hand
 * them to the text element and not to the label's own setters for text and font. Initialize runs
 * once, at the first enabling, and settles font, size and raw text before the controller starts.
 */
#include "framework/ui/localization/Label.h"

#include "engine/base/Number.h"
#include "engine/text/VisualOrder.h"
#include "engine/ui/Layout.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/PlayersCulture.h"

namespace Nembrio::Utility {
DESCRIBE(TextCaseFormat) {
    c.VALUE(Raw).VALUE(UpperCase).VALUE(LowerCase).VALUE(SentenceCase).VALUE(TitleCase);
}
} // namespace Nembrio::Utility

namespace Nembrio::Localization {
DESCRIBE(WrapMode) {
    c.VALUE(NotAllowed).VALUE(Allowed);
}
} // namespace Nembrio::Localization

namespace Nembrio::UI {

namespace {

// Its rectangle then follows from what it asks for, so it must not ask for what fits the present one.
bool IsSizedByLayout(const engine::SceneObject& object) {
    return object.Get<engine::ContentFit>() ||
           (object.Parent() && object.Parent()->Get<engine::LineLayout>());
}

} // namespace

DESCRIBE(ILabel) {}
DESCRIBE(Label) {
    c.Base<engine::TextElement, ILabel>();
    c.FIELD(localizedStringKey).FIELD(nonLocalizedText).FIELD(useNonLocalizedTextInput);
    c.FIELD(isNonLocalizedTextLiteral).FIELD(parameters).FIELD(caseFormat).FIELD(alwaysApplyBiDi);
    c.FIELD(fitToTransform).FIELD(defaultFontSize).FIELD(wrapMode).FIELD(maxWrapLines);
    c.FIELD(initialFont).FIELD(useLanguageFontForNonLocalized);
    c.Method("SetText", &Label::ShowKey).Method("SetTextDirectly", &Label::TakeText);
}

Label::Label() {
    SetRich(false);
    SetHitTarget(false);
}

void Label::OnEnabled() {
    TextElement::OnEnabled();
    Initialize();
    labelController.MarkDirty(); // its rectangle may have changed meanwhile
}

void Label::Initialize() {
    if (std::exchange(isInitialized, true)) return;
    // Taken before the controller starts, since ShowFont may later change Font() but leaves
    // initialFont alone.
    if (!initialFont) initialFont = Font();
    if (!initialFont) {
        Log::ErrorFormat(this, "Font is missing on label \"{0}\"! Please set default font in the inspector.",
                         Object().Name());
    }
    defaultFontSize = DefaultFontSize();
    // A text typed into the element itself, with no key and no raw text chosen, is taken over as
    // the raw text.
    if (localizedStringKey.empty() && !useNonLocalizedTextInput && !TextElement::Text().empty()) {
        useNonLocalizedTextInput = true;
        nonLocalizedText = TextElement::Text();
    }
    DisableOrvaneResize();
    labelController.Initialize();
}

// The controller alone decides on size and lines.
void Label::DisableOrvaneResize() {
    if (!fitToTransform) return;
    SetWraps(false);
    SetCutsOff(false);
    SetBestFit(false);
}

void Label::OnRectSizeChanged() {
    TextElement::OnRectSizeChanged();
    labelController.MarkDirty();
}

void Label::BeforeLayout(engine::Axis) {
    if (fitToTransform) labelController.MarkDirty();
}

void Label::OnDestroyed() {
    TextElement::OnDestroyed();
    labelController.Deinitialize();
}

float Label::PreferredSize(engine::Axis axis) const {
    float own = TextElement::PreferredSize(axis);
    if (!fitToTransform) return own;
    bool isWidth = axis == engine::Axis::Horizontal;
    if (wrapMode == WrapMode::Allowed && IsSizedByLayout(Object()))
        return isWidth ? labelController.UnshrunkWidth() : labelController.UnshrunkHeight();
    // The larger request wins: with 80 from the element and 120 from the controller the label asks
    // for 120.
    return std::max(own, isWidth ? labelController.PreferredWidth() : labelController.PreferredHeight());
}

void Label::SetText(std::string_view key, const Strings& values) {
    labelController.SetText(key, values);
}
void Label::SetTextDirectly(std::string_view rawText, const Strings& values) {
    labelController.SetNonLocalizedText(rawText, values);
}
void Label::SetParameters(const Strings& values) {
    labelController.SetParameters(values);
}
void Label::SetParameter(int index, std::string_view value) {
    labelController.SetParameterValue(index, value);
}
// The list comes by value, so even the label's own parameters can be passed: clear does not touch
// the copy.
void Label::ReplaceParameters(Strings values) {
    parameters.clear();
    SetParameters(values);
}

// The element holds logical order. A text with right-to-left characters comes out in the order in
// which it is seen, so it can differ from what ShowText was given.
std::string Label::Text() const {
    const std::string& logical = TextElement::Text();
    return Utility::TextUtility::IsAnyCharacterRightToLeft(logical) ? engine::ToVisualOrder(logical)
                                                                    : logical;
}

// A text that is no number gives 0, the same as a real 0.
int Label::IntContent() const {
    return engine::ParseInt(Localization::PlayersCulture(), Text(), engine::Thousands::Allowed).value_or(0);
}
float Label::FloatContent() const {
    return engine::ParseFloat(Localization::PlayersCulture(), Text(), engine::Thousands::Allowed).value_or(0);
}
void Label::SetContent(int number) {
    labelController.SetNumber(number);
}
void Label::SetContent(float number) {
    labelController.SetNumber(number);
}

template <class T>
void Label::Change(T& setting, T value) {
    // An equal value does not mark the controller dirty, so setters may be called often without
    // causing a refresh.
    if (setting == value) return;
    setting = std::move(value);
    labelController.MarkDirty();
}

void Label::SetLocalizedStringKey(std::string key) {
    Change(localizedStringKey, std::move(key));
}
void Label::SetUseNonLocalizedTextInput(bool on) {
    Change(useNonLocalizedTextInput, on);
}
void Label::SetCaseFormat(TextCaseFormat format) {
    Change(caseFormat, format);
}
void Label::SetAlwaysApplyBiDi(bool on) {
    Change(alwaysApplyBiDi, on);
}
void Label::SetFitToTransform(bool on) {
    Change(fitToTransform, on);
    // Comes after Change because it reads the new value. Before Initialize it can wait, as that
    // calls it too.
    if (isInitialized) DisableOrvaneResize();
}
void Label::SetWrapping(WrapMode mode) {
    Change(wrapMode, mode);
}
void Label::SetMaxWrapLines(int lines) {
    Change(maxWrapLines, lines);
}
void Label::SetDefaultFontSize(int size) {
    Change(defaultFontSize, size);
}
void Label::SetUseLanguageFontForNonLocalized(bool on) {
    Change(useLanguageFontForNonLocalized, on);
}

// Compared with initialFont, not with the font on show, which may be one that the controller
// chose.
void Label::SetFont(engine::Ref<engine::Font> newFont) {
    if (newFont == initialFont) return;
    initialFont = newFont;
    TextElement::SetFont(std::move(newFont));
    labelController.MarkDirty();
}

Localization::LabelBox Label::Box() const {
    return {Rect().Size(), DefaultFontSize(), FontStyle(), LineSpacing(), IsRich(), fitToTransform};
}

void Label::ShowFont(engine::Ref<engine::Font> shownFont) {
    if (shownFont == Font()) return;
    // Raised while Font() still gives the old font, so listeners can still reach it.
    FontChanged.Raise(*this);
    TextElement::SetFont(std::move(shownFont));
}

void Label::ApplyScale(float scale) {
    // Scales the full size, not the last one, so scales do not add up. The cast cuts the fraction:
    // 30 at 0.75 gives 22, so letters do not grow past the scale.
    SetFontSize(int(float(DefaultFontSize()) * scale));
}

void Label::ShowText(std::string shownText) {
    TextElement::TakeText(std::move(shownText));
}

} // namespace Nembrio::UI
