/*
 * Dresses a car in the local player's saved look or in the one that another owner has published.
 * Without a NetworkingView above it, OnEnabled does the work; with one, OnStarted does it and
 * subscribes to property changes. NoteChange only sets a flag, and OnLateFrame then wears the new
 * look. TutorialCarCustomizer takes its look from a field instead, and CustomizerEditor keeps such
 * a field within the car's lists and tries it on.
 */
#include "game/garage/customizing/CarCustomizer.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "game/garage/customizing/CarCustomizationModule.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(CarCustomizer) {
    c.Base<CarAssembler>().FIELD(customCarSettings);
}

DESCRIBE(TutorialCarCustomizer) {
    c.Base<CarCustomizer>().FIELD(look);
}

DESCRIBE(CustomizerEditor) {
    c.Base<Component>().FIELD(customizer).FIELD(look).METHOD(Validate);
}

void CarCustomizer::OnCreated() {
    CarAssembler::OnCreated();
    // Each car loads and wears looks in its own copy, so cars made from one asset do not overwrite
    // each other's settings.
    if (customCarSettings) customCarSettings = customCarSettings->Copy();
}

// Missing settings are logged as an error, while a config without parts is refused quietly.
bool CarCustomizer::CanBeDressed() {
    if (!customCarSettings)
        Nembrio::Log::ErrorFormat("The car settings asset of {0} is not assigned.", Object().Path());
    return customCarSettings && !customCarSettings->Config().parts.empty();
}

void CarCustomizer::OnEnabled() {
    if (!CanBeDressed()) return;
    networkingView = GetAbove<Nembrio::Networking::NetworkingView>();
    if (!networkingView) UpdateCar();
}

// A view knows its owner only by now.
void CarCustomizer::OnStarted() {
    if (!networkingView) return;
    customCarSettings->Load();
    if (!WearOwnersLook()) UpdateCar();
    Nembrio::Networking::PlayerPropertyChangedEvent.Add(this, &CarCustomizer::NoteChange);
}

// None for the player's own car too, so that it wears the saved look and ignores its own published
// one.
Ref<Nembrio::Networking::IPlayer> CarCustomizer::OtherOwner() const {
    auto owner = networkingView ? Nembrio::Networking::GetPlayer(networkingView->ownerID()) : nullptr;
    return owner == Nembrio::Networking::myPlayer() ? nullptr : owner;
}

void CarCustomizer::NoteChange(const Ref<Nembrio::Networking::IPlayer>& player, const std::string& key,
                               const online::Value&) {
    if (key == CarCustomizationModule::propertyKey && player == OtherOwner()) hasOwnerChangedLook = true;
}

void CarCustomizer::OnLateFrame() {
    // The flag is cleared as it is read, so several changes within one frame lead to one rebuild.
    if (std::exchange(hasOwnerChangedLook, false)) WearOwnersLook();
}

bool CarCustomizer::WearOwnersLook() {
    Ref<Nembrio::Networking::IPlayer> owner = OtherOwner();
    if (!owner) return false;
    online::Value told = owner->GetPlayerProperty(CarCustomizationModule::propertyKey);
    const std::string* text = told.As<std::string>();
    if (told.IsNone() || (text && text->empty())) return false;
    // The result of Wear is not passed on: true means that the owner has told something, and
    // OnStarted then does not fall back on the local player's look.
    Wear(text ? *text : "");
    return true;
}

// Sets no networkingView, so OnStarted returns at once and no look is taken from the network.
void TutorialCarCustomizer::OnEnabled() {
    if (!CanBeDressed()) return;
    customCarSettings->Load();
    Wear(look.ToString());
}

void CustomizerEditor::Validate() {
    if (!customizer) customizer = GetBelow<CarCustomizer>();
    const CompatibileParts* car = customizer ? customizer->customCarSettings->CarParts() : nullptr;
    if (!car) return;

    auto within = [](int& index, int least, const auto& list) {
        // In a list of four, 9 becomes 3; an empty list gives the least value. The size is cast
        // before subtracting, as an unsigned 0 minus 1 would wrap round.
        index = std::max(least, std::min(index, int(list.size()) - 1));
    };
    using enum PartType;
    for (PartType type : {FRONT_BUMPER, REAR_BUMPER, SPOILER, HOOD, SKIRTS, EXHAUST})
        within(look[type], -1, car->Meshes(type));
    within(look.rims, 0, customizer->customCarSettings->Config().rims);
    within(look.bodyColor, 0, car->bodyColors);
    within(look.rimColor, 0, car->rimColors);
    UpdateCar();
}

void CustomizerEditor::UpdateCar() {
    // The fresh copy takes the loading and the look, so the settings object held until now is not
    // written to.
    customizer->customCarSettings = customizer->customCarSettings->Copy();
    customizer->customCarSettings->Load();
    customizer->Wear(look.ToString());
}

} // namespace Lotmark::Customization
