/*
 * Joins the texts of the configuration, the saved choice of language and those who must react to a
 * change. It keeps one active language, and its parts depend on a start through Initialize: before
 * that the controller is not loaded and there is no property to save a choice in.
 */
#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/FontSupport.h"
#include "framework/ui/localization/LocalizationConfigNodeController.h"

namespace Nembrio::Localization {

// Starts in the language that the player chose last, or else in the machine's, and tells of every change.
class LocalizationService : public AsyncCoreService, public ILocalizationService {
    DESCRIBED(LocalizationService)

public:
    using ILocalizationService::GetAllStrings;
    using ILocalizationService::SetActiveLanguage;
    using ILocalizationService::TryGetString;

    // Null until a start language has been found, so callers have to allow for it.
    const LanguageRef& ActiveLanguage() const override { return activeLanguage; }
    LanguageRef GetLanguage(std::string_view languageName) const override;
    const std::vector<LanguageRef>& GetAllLanguages() const override;
    // Takes only a language from GetAllLanguages; another one is logged and changes nothing, and
    // null is an invalid argument.
    void SetActiveLanguage(const LanguageRef& language) override;

    void RegisterILanguageChangeObserver(engine::Handle<ILanguageChangeObserver> observer) override;
    void UnregisterILanguageChangeObserver(engine::Handle<ILanguageChangeObserver> observer) override;

    // On failure the text is overwritten too, so callers should go by the return value.
    bool TryGetString(std::string_view key, const LanguageRef& language, std::string& text) const override;
    bool TryGetStringFormat(std::string_view key, std::string& text, const Strings& values) const override;
    Strings GetAllStrings(const LanguageRef& language) const override;
    std::string ApplyBiDi(std::string_view text) const override;
    bool FontSupportsLanguage(const engine::Ref<engine::Font>& font, const LanguageRef& language) override;

protected:
    void Initialize(std::function<void(bool succeeded)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;

private:
    void StartLanguage();
    bool IsOffered(std::string_view languageName) const;
    LanguageRef FallbackLanguage() const;
    void TellObservers();

    Configuration::LocalizationConfigNodeController controller;
    FontSupport fontSupport;
    // Unordered, so no observer may count on being told before another. The handles may outlive
    // their observers; the dead ones are dropped at the next change.
    std::unordered_set<engine::Handle<ILanguageChangeObserver>> languageChangeObservers;
    // Null until StartLanguage has run.
    engine::Ref<SmartProperty<std::string>> activeLanguageProperty;
    LanguageRef activeLanguage;
};

} // namespace Nembrio::Localization
