/*
 * Chooses the language to start in, changes it on request and passes lookups of texts on to the
 * controller. Initialize loads the configuration and then takes the saved language, the initial
 * one or a fallback. A start and a later change both go through SetActiveLanguage, which stores
 * the language, saves its name, sets the reading direction, tells the observers and raises the
 * event, in this order. Observers can therefore ask for the active language and already get the
 * new one.
 */
#include "framework/ui/localization/LocalizationService.h"

#include "engine/base/Guarded.h"
#include "engine/base/Text.h"
#include "engine/text/VisualOrder.h"
#include "engine/ui/ReadingDirection.h"
#include "framework/core/Core.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/ui/localization/ILanguageChangeObserver.h"
#include "framework/ui/localization/SystemLanguage.h"

namespace Nembrio::Localization {

using namespace engine;

namespace {

constexpr const char* noLanguage = "Language to set is null, or the used language identifier is incorrect "
                                   "and the language is not defined in Config";

// Never null: without a data service, or when that has no property to give, the choice lives in a
// property of its own and is not kept by the service.
Ref<SmartProperty<std::string>> SavedLanguage(const std::string& initial) {
    const Ref<Data::IDataService>& data = Core::Data();
    auto saved = data
                     ? data->GetProperty<std::string>("localeLang", initial, data->DefaultLocalContainerKey())
                     : nullptr;
    return saved ? saved : Make<SmartProperty<std::string>>(initial);
}

} // namespace

DESCRIBE(ILanguageChangeObserver) {}
DESCRIBE(LocalizationService) {
    c.Base<AsyncCoreService, ILocalizationService>();
    c.Formerly("Nembrio.Localization.LocaleService").Formerly("Nembrio.Localization.Locale");
    // The saved language is read from the data service while this service initializes, so that one
    // has to be ready before.
    c.With(InitializeAfterServices{ClassOf<Logging::ILoggerConfiguratorService>(),
                                   ClassOf<Data::IDataService>()});
}

// Unsupported languages are left out of the offer. With no languages configured there is no start
// language and the active one stays null, yet this still counts as success.
void LocalizationService::Initialize(std::function<void(bool)> onFinished) {
    controller.Load(Core::Config(), false);
    if (!controller.Node().languages.empty()) StartLanguage();
    onFinished(true);
}

void LocalizationService::Deinitialize(std::function<void()> onDone) {
    // The set is emptied before anyone is told, so an observer that registers or unregisters in
    // its callback doesn't disturb the loop.
    for (const auto& observer : std::exchange(languageChangeObservers, {})) {
        if (observer) observer->OnUnregisteredFromLanguageChanges();
    }
    onDone();
}

void LocalizationService::StartLanguage() {
    const Configuration::LocalizationConfigNode& node = controller.Node();
    std::string initial =
        node.forceDefaultLanguage ? node.defaultLanguage : ToText(SystemLanguageOf(Culture::Device()));
    Log::InfoFormat("Resolved initial language identifier: '{0}'.", initial);
    activeLanguageProperty = SavedLanguage(initial);
    const std::string& identifier = activeLanguageProperty->Value();
    Log::InfoFormat("Language identifier after save: '{0}'.", identifier);

    // A machine may be set to any language; that is no error.
    LanguageRef language = identifier == initial && !IsOffered(initial) ? nullptr : GetLanguage(identifier);
    // If the initial name is "Greek" and Greek is not offered, the lookup is skipped, which would
    // log an error, and the fallback steps in quietly. A saved name that differs from the initial
    // one is looked up, and the log tells when it is gone.
    if (!language) {
        language = FallbackLanguage();
        // The property then names the language that is really used, or nothing when there is none
        // to fall back on.
        activeLanguageProperty->SetValue(language ? language->Name() : "");
        Log::InfoFormat("Language identifier after fallback: '{0}'.", identifier);
    }
    Log::InfoFormat("Starting localization with language identifier '{0}'.", identifier);
    if (!language) return Log::Error(noLanguage);
    SetActiveLanguage(language);
}

// Offered are only the languages that Load put into the cache, not all that are configured.
bool LocalizationService::IsOffered(std::string_view languageName) const {
    return std::ranges::any_of(GetAllLanguages(), [&](const LanguageRef& language) {
        return EqualsIgnoringCase(language->Name(), languageName);
    });
}

// Tries the configured default, then the first offered language with "english" in its name, then
// the first offered one. If the default is unknown and French and English are offered in this
// order, English is taken. Null only when nothing is offered.
Ref<ILanguage> LocalizationService::FallbackLanguage() const {
    if (LanguageRef configured = GetLanguage(controller.Node().defaultLanguage)) return configured;
    const std::vector<LanguageRef>& offered = GetAllLanguages();
    for (const LanguageRef& language : offered) {
        if (FindIgnoringCase(language->Name(), "english") != std::string_view::npos) return language;
    }
    return offered.empty() ? nullptr : offered.front();
}

Ref<ILanguage> LocalizationService::GetLanguage(std::string_view languageName) const {
    return controller.GetLanguage(languageName);
}

const std::vector<Ref<ILanguage>>& LocalizationService::GetAllLanguages() const {
    return controller.GetAllLanguages();
}

void LocalizationService::SetActiveLanguage(const LanguageRef& language) {
    if (!language) return Exceptions::Throw(std::invalid_argument(std::string("language: ") + noLanguage));
    // Choosing the active language again tells nobody, so callers need not check first.
    if (language == activeLanguage) return;
    if (std::ranges::find(GetAllLanguages(), language) == GetAllLanguages().end())
        return Log::ErrorFormat("Attempting to set language '{0}' but it is not defined in Config",
                                language->Name());
    // This has to precede the calls below, since labels read the active language when they refresh
    // in response.
    activeLanguage = language;
    activeLanguageProperty->SetValue(language->Name());
    engine::ReadingDirection::Set(language->RightToLeft());
    TellObservers();
    LanguageChanged.Raise(activeLanguage);
}

// An observer may switch others on or take them away. New ones start in the new language by themselves.
void LocalizationService::TellObservers() {
    std::erase_if(languageChangeObservers, [](const auto& observer) { return !observer; });
    // Callbacks may register and unregister, which would invalidate iterators into the set, so the
    // loop runs over a copy.
    std::vector observers(languageChangeObservers.begin(), languageChangeObservers.end());
    for (const Handle<ILanguageChangeObserver>& observer : observers) {
        // The copy may be out of date: if the first observer unregisters the second, the second is
        // still in the copy but must not be called. The language is read anew for each call, so if
        // an observer sets another one, those after it get that one.
        if (observer && languageChangeObservers.contains(observer))
            Guarded("OnLanguageChanged", [&] { observer->OnLanguageChanged(activeLanguage); });
    }
}

void LocalizationService::RegisterILanguageChangeObserver(Handle<ILanguageChangeObserver> observer) {
    // Registering twice leaves one entry, but the observer is told each time. It must exist, as it
    // is called without a check.
    languageChangeObservers.insert(observer);
    observer->OnRegisteredToLanguageChanges();
}

void LocalizationService::UnregisterILanguageChangeObserver(Handle<ILanguageChangeObserver> observer) {
    // The entry goes first, so the observer is no longer registered when its callback runs. The
    // handle of an observer that is gone can still be removed.
    languageChangeObservers.erase(observer);
    if (observer) observer->OnUnregisteredFromLanguageChanges();
}

bool LocalizationService::TryGetString(std::string_view key, const LanguageRef& language,
                                       std::string& text) const {
    return controller.TryGetString(key, language, text);
}

bool LocalizationService::TryGetStringFormat(std::string_view key, std::string& text,
                                             const Strings& values) const {
    // Before a language is active the controller gets null, and the text is then the key or an
    // explanation.
    return controller.TryGetStringFormat(key, activeLanguage, text, values);
}

std::vector<std::string> LocalizationService::GetAllStrings(const LanguageRef& language) const {
    return controller.GetAllStrings(language);
}

std::string LocalizationService::ApplyBiDi(std::string_view text) const {
    return ToVisualOrder(text);
}

// The configuration has the first word: a language listed there as unsupported for the font is
// refused without looking at any text. Otherwise the texts of the language decide, handed over as
// a function so that they are collected only on demand.
bool LocalizationService::FontSupportsLanguage(const Ref<engine::Font>& font, const LanguageRef& language) {
    if (!language || !font) {
        Exceptions::Throw(std::invalid_argument(language ? "font: Font to validate cannot be null"
                                                         : "language: Language cannot be null"));
        // This is the answer if Throw returns.
        return false;
    }
    if (const Configuration::FontConfiguration* entry = controller.Node().FindFont(font->Name())) {
        for (const std::string& name : entry->unsupportedLanguages) {
            if (EqualsIgnoringCase(name, language->Name())) return false;
        }
    }
    return fontSupport.Supports(font, language->Name(), [&] { return GetAllStrings(language); });
}

} // namespace Nembrio::Localization
