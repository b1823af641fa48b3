#pragma once

#include "framework/ui/localization/ILanguageChangeObserver.h"
#include "framework/ui/localization/ILocalizedLabel.h"
#include "framework/ui/localization/LabelSettings.h"

#include <optional>
#include <variant>

namespace Nembrio::Localization {

// Turns the settings of one label into what it shows: translates, picks a font that has the letters, and fits
// the text into the box. It works at once when it can, and else stays dirty until it is asked again.
class LocalizedLabelController final : public engine::Described, public ILanguageChangeObserver {
    DESCRIBED(LocalizedLabelController)

public:
    using Strings = std::vector<std::string>;

    LocalizedLabelController(ILocalizedLabel& label, LabelSettings& settings)
        : label(label), settings(settings) {}

    void Initialize();
    void Deinitialize();

    void SetText(std::string_view key, const Strings& parameters);
    void SetNonLocalizedText(std::string_view text, const Strings& parameters);
    using Number = std::variant<int, float>;
    void SetNumber(Number newNumber);              // as each language writes it
    void SetParameters(const Strings& parameters); // those behind them stay
    void SetParameterValue(int index, std::string_view value);

    void MarkDirty();
    void UpdateIfDirty();

    std::string_view UnfittedText() const { return shown ? shown->text : std::string_view(); }
    bool UsingReplacementFont() const { return font && font != settings.initialFont; }
    bool RegisteredInLocalizationService() const { return isRegistered; }
    // Of the lines as they are shown, at the full font size.
    float PreferredWidth() const { return preferredSize.x; }
    float PreferredHeight() const { return preferredSize.y; }
    // What a wrapping text needs in order not to shrink: its width in one piece, its height at the box's
    // width.
    float UnshrunkWidth() const;
    float UnshrunkHeight() const;

private:
    // All that the result depends on.
    struct Request {
        std::string text;
        engine::Ref<engine::Font> initialFont;
        engine::Ref<ILanguage> fontLanguage; // none: the text's own characters decide the font
        LabelBox box;
        WrapMode wrapMode = WrapMode::NotAllowed;
        int maxWrapLines = 0;

        bool operator==(const Request&) const = default;
    };

    void OnRegisteredToLanguageChanges() override { isRegistered = true; }
    void OnUnregisteredFromLanguageChanges() override;
    void OnLanguageChanged(const engine::Ref<ILanguage>&) override { MarkDirty(); }

    void RegisterToLanguageChanges();
    void WaitForCore();
    std::string GetTranslatedString() const;
    std::string GetNumber() const;
    Request MakeRequest() const;
    engine::Ref<engine::Font> ChooseFont(const Request& request) const;
    void Show(const Request& request);
    engine::Vector2 BoundsWithin(float width) const;

    ILocalizedLabel& label;
    LabelSettings& settings;
    bool isInitialized = false;
    bool isRegistered = false;
    bool isDirty = true;
    engine::Subscription waitingForCore;

    std::optional<Number> number; // in place of the raw text
    std::optional<Request> shown;
    engine::Ref<engine::Font> font;
    engine::Vector2 preferredSize;
};

} // namespace Nembrio::Localization
