/*
 * Turns a label's settings into the font, scale and text that it shows. Setters change the
 * settings and mark them dirty; UpdateIfDirty then waits until the label is showing and the core
 * is ready, gathers all that affects the result into a request, and fits the text only if the
 * request differs from the one shown last. A change of language or a restart of the services leads
 * back to the same path. Listeners of the label may set another text in the middle of it, which
 * the order of the steps allows for.
 */
#include "framework/ui/localization/LocalizedLabelController.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/utilities/FontUtility.h"
#include "framework/ui/localization/LocalizationConfigNode.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "framework/ui/localization/TextFitter.h"
#include "framework/ui/localization/Translation.h"

namespace Nembrio::Localization {

using namespace engine;

namespace {

// Large enough to stand for no limit when a text is measured.
constexpr float endless = 1e6f; // units

// A font without an entry gets 1, the same as an entry that doesn't state an offset.
float LineHeightOffset(const engine::Font& font) {
    using Node = Configuration::LocalizationConfigNode;
    Ref<Node> node = Core::Config()->GetDeserializedPropertyTree<Node>(Node::configKey);
    const Configuration::FontConfiguration* entry = node->FindFont(font.Name());
    return entry ? entry->lineHeightOffset : 1;
}

} // namespace

DESCRIBE(LocalizedLabelController) {
    c.Base<ILanguageChangeObserver>();
}

// Until this has run, setters only store their values and leave the dirty mark for later.
void LocalizedLabelController::Initialize() {
    isInitialized = true;
    font = settings.initialFont;
}

void LocalizedLabelController::Deinitialize() {
    // Cleared first, because unregistering calls back into OnUnregisteredFromLanguageChanges,
    // which would otherwise start to wait for the core again.
    isInitialized = false;
    waitingForCore.End();
    if (isRegistered && Core::Localization()) Core::Localization()->UnregisterILanguageChangeObserver(this);
}

void LocalizedLabelController::RegisterToLanguageChanges() {
    if (!isRegistered && Core::Localization()) Core::Localization()->RegisterILanguageChangeObserver(this);
}

// A label may outlive the services, which start anew for another profile.
void LocalizedLabelController::OnUnregisteredFromLanguageChanges() {
    isRegistered = false;
    // The next successful start marks the label dirty, and the update that follows registers it
    // with the new service.
    if (isInitialized) WaitForCore();
}

void LocalizedLabelController::WaitForCore() {
    waitingForCore = Core::InitializationSucceeded.Add({this, &LocalizedLabelController::MarkDirty});
}

void LocalizedLabelController::SetText(std::string_view key, const Strings& parameters) {
    settings.useNonLocalizedTextInput = false;
    settings.localizedStringKey = key;
    SetParameters(parameters);
}

void LocalizedLabelController::SetNonLocalizedText(std::string_view text, const Strings& parameters) {
    settings.useNonLocalizedTextInput = true;
    settings.nonLocalizedText = text;
    // Only a first assumption: SetParameters withdraws it if there are any. So a text with braces
    // but without parameters is shown as it is.
    settings.isNonLocalizedTextLiteral = true;
    // A number that stayed would be shown instead of the new text.
    number.reset();
    SetParameters(parameters);
}

// The number itself is kept beside its text, so that it can be written anew in the culture of the
// next language.
void LocalizedLabelController::SetNumber(Number newNumber) {
    number = newNumber;
    settings.useNonLocalizedTextInput = settings.isNonLocalizedTextLiteral = true;
    settings.nonLocalizedText = GetNumber();
    MarkDirty();
}

// Needs a number to be set; callers see to that.
std::string LocalizedLabelController::GetNumber() const {
    if (const int* whole = std::get_if<int>(&*number)) return Format(PlayersCulture(), "{0:N0}", *whole);
    return Format(PlayersCulture(), "{0}", std::get<float>(*number));
}

// Overwrites from the front and keeps the rest: {"x"} on {"a", "b", "c"} gives {"x", "b", "c"}. An
// empty list changes nothing but still causes a refresh.
void LocalizedLabelController::SetParameters(const Strings& parameters) {
    if (!parameters.empty()) settings.isNonLocalizedTextLiteral = false;
    if (parameters.size() > settings.parameters.size()) settings.parameters.resize(parameters.size());
    for (std::size_t i = 0; i < parameters.size(); ++i) settings.parameters[i] = parameters[i];
    MarkDirty();
}

void LocalizedLabelController::SetParameterValue(int index, std::string_view value) {
    if (index < 0) return Exceptions::Throw(std::invalid_argument("Index has to be greater than 0"));
    std::string kept(value); // it may lie in the list that is about to grow
    // The gap is filled with empty strings: index 4 on a list of two makes it five long, with 2
    // and 3 empty.
    if (index >= std::ssize(settings.parameters)) settings.parameters.resize(std::size_t(index) + 1);
    settings.parameters[std::size_t(index)] = std::move(kept);
    settings.isNonLocalizedTextLiteral = false;
    MarkDirty();
}

void LocalizedLabelController::MarkDirty() {
    isDirty = true;
    UpdateIfDirty();
}

void LocalizedLabelController::UpdateIfDirty() {
    // The mark stays when one of these fails, so a later call still does the work.
    if (!isDirty || !isInitialized || !label.IsShowing() || !settings.initialFont) return;
    RegisterToLanguageChanges();
    // Still dirty here; the core's signal brings the label back once it has started.
    if (!Core::IsInitialized()) return WaitForCore();
    waitingForCore.End();
    // Cleared before anything is shown: a listener may change the settings meanwhile, and clearing
    // the mark afterwards could lose that change.
    isDirty = false;
    Request request = MakeRequest();
    if (request == shown) {
        label.ShowFont(font);
    } else {
        // Set before Show, which compares the two to notice that a listener has replaced the text.
        // For this the request must be a separate object, not a reference to the one shown.
        shown = request;
        Show(request);
    }
    label.Updated();
}

std::string LocalizedLabelController::GetTranslatedString() const {
    bool isKey = !settings.useNonLocalizedTextInput;
    if (!isKey && number) return GetNumber();
    const std::string& text = isKey ? settings.localizedStringKey : settings.nonLocalizedText;
    // Skips translation and format, so braces in a player's name can do no harm.
    if (!isKey && settings.isNonLocalizedTextLiteral) return text;
    try {
        return Translate(text, isKey, settings.parameters);
    } catch (const FormatError& error) {
        Log::ErrorFormat(label.Context(),
                         "Incorrect parameters count ({0}) in label using translated string key \"{1}\". "
                         "FormatException message: {2}",
                         settings.parameters.size(), settings.localizedStringKey, error.what());
        // A text whose parameters don't match is better shown without them than not at all.
        return Translate(text, isKey);
    }
}

// Whatever affects the look has to be in here, or a change of it would go unnoticed. The case is
// changed before fitting, since capitals may need more room. The language counts only where it
// decides the font, so a raw text normally stays as it is when the language changes.
LocalizedLabelController::Request LocalizedLabelController::MakeRequest() const {
    Ref<ILanguage> language = Core::Localization() ? Core::Localization()->ActiveLanguage() : nullptr;
    Culture culture = PlayersCulture();
    bool usesLanguageFont = !settings.useNonLocalizedTextInput || settings.useLanguageFontForNonLocalized;
    return {.text = Utility::TextUtility::ToCase(GetTranslatedString(), settings.caseFormat, culture),
            .initialFont = settings.initialFont,
            .fontLanguage = usesLanguageFont ? language : nullptr,
            .box = label.Box(),
            .wrapMode = settings.wrapMode,
            .maxWrapLines = settings.maxWrapLines};
}

Ref<engine::Font> LocalizedLabelController::ChooseFont(const Request& request) const {
    // A language in the request means that the service was there when the request was made, so it
    // is used without a check.
    if (request.fontLanguage)
        return Core::Localization()->ValidateFontForCurrentLanguage(request.initialFont);
    return Utility::FontUtility::ValidateText(request.initialFont, request.text);
}

// Measures the text shown last in a box of the given width and endless height, without touching
// the label. Nothing shown yet gives zero. Lines may wrap here whatever the wrap mode says.
Vector2 LocalizedLabelController::BoundsWithin(float width) const {
    if (!shown) return {};
    LabelBox box = shown->box;
    box.maximumSize = {width, endless};
    return TextFitter(*font, box, LineHeightOffset(*font))
        .WrapAndShrink(shown->text, shown->maxWrapLines)
        .bounds;
}

float LocalizedLabelController::UnshrunkWidth() const {
    return BoundsWithin(endless).x;
}

float LocalizedLabelController::UnshrunkHeight() const {
    // The width is the label's present one, so the height follows from how the text wraps in it.
    return BoundsWithin(label.Box().maximumSize.x).y;
}

void LocalizedLabelController::Show(const Request& request) {
    font = request.text.empty() ? request.initialFont : ChooseFont(request);
    // What applies when the box is not to be resized: the text unchanged, at full scale and
    // without bounds.
    TextFitter::Fit fit{request.text, 1, {}};
    if (request.box.resize) {
        TextFitter fitter(*font, request.box, LineHeightOffset(*font));
        fit = request.wrapMode == WrapMode::Allowed ? fitter.WrapAndShrink(request.text, request.maxWrapLines)
                                                    : fitter.Shrink(request.text);
    }
    preferredSize = fit.bounds;
    // Each of these tells the label's listeners, who may give it another text. That one stands then.
    label.ShowFont(font);
    // If a listener set another text during ShowFont, a nested update has already shown it, and
    // going on would overwrite it with the old one. The same check is needed again after the
    // scale.
    if (request == shown) label.ApplyScale(request.text.empty() ? 1 : fit.scale);
    if (request == shown) label.ShowText(std::move(fit.text));
}

} // namespace Nembrio::Localization
