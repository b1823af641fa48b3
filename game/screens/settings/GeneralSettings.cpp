/*
 * Ties the controls of the page to the services for language, units, quality and sound. OnCreated
 * fills the lists and connects the handlers, and OnEnabled reads the present values back into the
 * controls. The lists work by id: a value is marked by the same string under which its button was
 * added, and that string is also what the handler receives.
 */
#include "game/screens/settings/GeneralSettings.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/render/Quality.h"
#include "framework/core/Core.h"
#include "framework/core/metadata/IApplicationMetadataService.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/audio/SoundType.h"
#include "framework/ui/controls/Slider.h"
#include "framework/ui/controls/Toggle.h"
#include "framework/ui/localization/ILanguage.h"
#include "framework/ui/localization/Label.h"
#include "game/common/benchmark/ResultSaver.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/common/properties/SharedProperties.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/screens/settings/Choices.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Audio::SoundType;

DESCRIBE(GeneralSettings) {
    c.Base<Component>().FIELD(languages).FIELD(units).FIELD(tiers);
    c.FIELD(master).FIELD(effects).FIELD(music).FIELD(playsMusic).FIELD(policyButton).FIELD(termsButton);
    c.METHOD(OpenPolicy).METHOD(OpenTerms);
}

namespace {

auto AppMetadata() {
    return Core::GetService<Nembrio::Metadata::IApplicationMetadataService>();
}

} // namespace

void GeneralSettings::OpenPolicy() {
    Device::Get<Apps>().OpenAddress(AppMetadata()->GetPrivacyPolicyUrl());
}

void GeneralSettings::OpenTerms() {
    Device::Get<Apps>().OpenAddress(AppMetadata()->GetTermsOfServiceUrl());
}

// Kept apart from OnEnabled because each call adds buttons and handlers; run at every appearance,
// it would double them.
void GeneralSettings::OnCreated() {
    OfferLanguages();
    OfferUnits();
    OfferTiers();
    BindSound();
}

void GeneralSettings::OnEnabled() {
    languages->Mark(Core::Localization()->ActiveLanguage()->Name());
    // These two strings must match the ids given in OfferUnits, or neither button is marked.
    units->Mark(SharedProperties::UsesMph()->Value() ? "Miles" : "Kilometres");
    tiers->Mark(Quality::Current().name);
    master->Set(Core::Audio()->GetVolume(), false);
    effects->Set(Core::Audio()->GetVolume(SoundType::Sfx), false);
    music->Set(Core::Audio()->GetVolume(SoundType::Music), false);
    // The toggle says whether music plays and the service whether it is muted, so the value is
    // turned round here and again in BindSound.
    playsMusic->SetIsOn(!Core::Audio()->IsMuted(SoundType::Music));
    policyButton->SetActive(!AppMetadata()->GetPrivacyPolicyUrl().empty());
    termsButton->SetActive(!AppMetadata()->GetTermsOfServiceUrl().empty());
}

void GeneralSettings::OfferLanguages() {
    // The language's name serves as the id, and its translated name is set directly as the
    // caption, without a text key.
    for (const auto& language : Core::Localization()->GetAllLanguages())
        languages->Add(language->Name()).SetTextDirectly(language->TranslatedName());
    languages->Chosen.Add(this,
                          [](const std::string& name) { Core::Localization()->SetActiveLanguage(name); });
}

void GeneralSettings::OfferUnits() {
    units->Add("Kilometres").SetText("speed.kmh");
    units->Add("Miles").SetText("speed.mph");
    units->Chosen.Add(this, [](const std::string& unit) {
        // Every id other than "Miles" selects kilometres, so a third unit would need a case of its
        // own here.
        unit == "Miles" ? PlayerProfileManager::SetMPH() : PlayerProfileManager::SetKMH();
    });
}

// A tier bears the name of its level of quality.
void GeneralSettings::OfferTiers() {
    // The name is both the id and the end of the text key: a level called "High" would need the
    // text "settings.tier.High". A new level of quality thus gets its button by itself, but not
    // its caption.
    for (const std::string& tier : Quality::Names()) tiers->Add(tier).SetText("settings.tier." + tier);
    tiers->Chosen.Add(this, [](const std::string& tier) {
        // The choice is also saved as the "FPS" mark, beside setting the tier itself.
        Benchmarking::ResultSaver::SaveMark("FPS", tier);
        Performance::PerformanceConfigNode::SetTier(tier);
    });
}

void GeneralSettings::BindSound() {
    // Without a sound type the call concerns the overall volume; the next two name the one type
    // they change.
    master->ValueChanged.Add(this, [](float volume) { Core::Audio()->SetVolume(volume); });
    effects->ValueChanged.Add(this, [](float volume) { Core::Audio()->SetVolume(volume, SoundType::Sfx); });
    music->ValueChanged.Add(this, [](float volume) { Core::Audio()->SetVolume(volume, SoundType::Music); });
    playsMusic->ValueChanged.Add(this, [](bool on) { Core::Audio()->SetMute(!on, SoundType::Music); });
}

} // namespace Lotmark
