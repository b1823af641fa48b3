#pragma once

#include "engine/base/Handle.h"
#include "framework/core/services/ICoreService.h"

#include <string>
#include <vector>

namespace engine {
class Font;
}

namespace Nembrio::Localization {

class ILanguage;
class ILanguageChangeObserver;
enum class SystemLanguage;

// Texts in the player's language: `Core::Localization()`. What stands on the screen goes through a Label,
// which asks this service by itself. Main thread only.
//
//     std::string greeting = Core::Localization()->GetStringFormat("greeting", {name});
//     Core::Localization()->SetActiveLanguage("German");
class ILocalizationService : public virtual ICoreService {
public:
    using LanguageRef = engine::Ref<ILanguage>;
    using Strings = std::vector<std::string>;

    virtual const LanguageRef& ActiveLanguage() const = 0; // none when no language is configured
    // In any letter case. None, with a line in the log, when it is not offered.
    virtual LanguageRef GetLanguage(std::string_view languageName) const = 0;
    virtual const std::vector<LanguageRef>& GetAllLanguages() const = 0;
    Strings GetAllLanguageNames() const;

    // Saves the choice, and tells all observers before it returns.
    virtual void SetActiveLanguage(const LanguageRef& language) = 0;
    void SetActiveLanguage(std::string_view languageName);
    void SetActiveLanguage(SystemLanguage language);
    engine::Event<const LanguageRef&> LanguageChanged; // after the observers

    virtual void RegisterILanguageChangeObserver(engine::Handle<ILanguageChangeObserver> observer) = 0;
    virtual void UnregisterILanguageChangeObserver(engine::Handle<ILanguageChangeObserver> observer) = 0;

    // A key without a text is logged and stands for its text.
    std::string GetString(std::string_view key) const { return GetString(key, ActiveLanguage()); }
    std::string GetString(std::string_view key, const LanguageRef& language) const;
    std::string GetString(std::string_view key, std::string_view languageName) const;
    bool TryGetString(std::string_view key, std::string& text) const;
    bool TryGetString(std::string_view key, std::string_view languageName, std::string& text) const;
    virtual bool TryGetString(std::string_view key, const LanguageRef& language, std::string& text) const = 0;

    // With {0}, {1} ... filled in. Throws engine::FormatError for a place without a value.
    std::string GetStringFormat(std::string_view key, const Strings& values) const;
    virtual bool TryGetStringFormat(std::string_view key, std::string& text, const Strings& values) const = 0;

    Strings GetAllStrings() const { return GetAllStrings(ActiveLanguage()); }
    virtual Strings GetAllStrings(const LanguageRef& language) const = 0;
    Strings GetAllLocales() const { return GetAllStrings(); }
    Strings GetAllLocales(std::string_view languageName) const;

    // The characters as they stand on the screen from left to right. Not for drawing: text elements order
    // their text themselves.
    virtual std::string ApplyBiDi(std::string_view text) const = 0;

    // Whether the font has all characters of all texts of the language.
    virtual bool FontSupportsLanguage(const engine::Ref<engine::Font>& font, const LanguageRef& language) = 0;
    bool ValidateFont(const engine::Ref<engine::Font>& font, std::string_view languageName);
    // The font itself, or the default one when it can't show the active language.
    engine::Ref<engine::Font> ValidateFontForCurrentLanguage(const engine::Ref<engine::Font>& font);
};

} // namespace Nembrio::Localization
