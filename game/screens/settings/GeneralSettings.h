#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Slider;
class Toggle;
} // namespace Nembrio::UI

namespace Lotmark {

class Choices;

// Language, sound, speed unit, picture and privacy. It keeps nothing: each control shows what its service has
// whenever the page appears, and changes that at once.
class GeneralSettings final : public engine::Component {
    DESCRIBED(GeneralSettings)

public:
    engine::Handle<Choices> languages;
    engine::Handle<Choices> units;
    engine::Handle<Choices> tiers;
    engine::Handle<Nembrio::UI::Slider> master;
    engine::Handle<Nembrio::UI::Slider> effects;
    engine::Handle<Nembrio::UI::Slider> music;
    engine::Handle<Nembrio::UI::Toggle> playsMusic;
    engine::Handle<engine::SceneObject> policyButton; // both are hidden while they have no address
    engine::Handle<engine::SceneObject> termsButton;

    void OpenPolicy();
    void OpenTerms();

    void OnCreated() override;
    void OnEnabled() override;

private:
    void OfferLanguages();
    void OfferUnits();
    void OfferTiers();
    void BindSound();
};

} // namespace Lotmark
