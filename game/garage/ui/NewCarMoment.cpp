/*
 * Celebrates a craft or an upgrade on the car that the garage list has as its current one. Either
 * event clears what is left of the moment before and sends the icons of the part slots flying to
 * the car. A craft then starts Present, which waits for the flights, shows the banner and spins
 * the car. Without a current car, or while the component is inactive, both events pass unseen.
 */
#include "game/garage/ui/NewCarMoment.h"

#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/LocalizedText.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/widgets/CraftingPartSlot.h"
#include "game/ui/motion/IconFlights.h"
#include "game/vehicles/effects/LampProperties.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(NewCarMoment) {
    c.Base<Component>().FIELD(banner).FIELD(name).FIELD(flash).FIELD(flights).FIELD(sparks);
}

namespace {

// Seconds.
constexpr float turnTime = 1.6f;
// The flash starts at opacity 0.7, is at 0.35 after 0.2 seconds and gone after 0.4, a quarter of
// the turn.
constexpr float flashTime = 0.4f;

Handle<GarageCar> CarOnPlate() {
    Handle<GarageCarList> cars = GarageCarList::Instance();
    return cars ? cars->CurrentCar() : nullptr;
}

// Starts and ends with no speed, so the car neither jerks off nor stops dead: 0.25 gives about
// 0.16, 0.5 gives 0.5 and 1 gives 1.
float Eased(float progress) {
    return progress * progress * (3 - 2 * progress);
}

// Changes one value in a copy of the renderer's overrides and hands it back, so the others stay as
// they were. A car without one of the lamps is passed over.
void LightIndicators(const GarageCar& car, float level) {
    for (const char* side : {"LeftIndicator", "RightIndicator"}) {
        Handle<SceneObject> lamps = car.Object().FindBelow(side);
        Handle<Renderer> renderer = lamps ? lamps->Get<Renderer>() : nullptr;
        if (!renderer) continue;
        Overrides values = renderer->Overrides();
        values.Set(lampIntensityId, level);
        renderer->SetOverrides(values);
    }
}

} // namespace

void NewCarMoment::OnCreated() {
    CarStateManager::VehicleInfoCrafted.Add(this, [this](const Ref<VehicleInfo>& car) {
        if (!IsActive() || !CarOnPlate()) return;
        Clear();
        LaunchParts();
        presenting = Start(Present(car->DisplayNameKey()));
    });
    CarStateManager::VehicleInfoUpgraded.Add(this, [this](const Ref<VehicleInfo>&) {
        if (!IsActive() || !CarOnPlate()) return;
        Clear();
        LaunchParts();
    });
}

// Has to come before LaunchParts, as it also removes the icons in flight.
void NewCarMoment::Clear() {
    presenting.Stop();
    flights->Clear();
    banner->SetActive(false);
    flash->SetOpacity(0);
}

// The slots that show the price hide in the same frame.
void NewCarMoment::LaunchParts() {
    const Vector2 goal = CarOnScreen();
    for (const Handle<CraftingPartSlot>& slot : scenes.FindAll<CraftingPartSlot>()) {
        if (slot->partTypeImage && slot->partTypeImage->IsActive())
            flights->Launch(*slot->partTypeImage, goal);
    }
}

// The viewport runs from 0 to 1, so taking off a half puts the origin in the middle of this
// rectangle. At a size of 1920 by 1080, (0.75, 0.5) becomes (480, 0). With no camera or car the
// goal is the middle.
Vector2 NewCarMoment::CarOnScreen() const {
    Handle<Camera> camera = Camera::Main();
    Handle<GarageCar> car = CarOnPlate();
    if (!camera || !car) return {0, 0};
    const Vector2 seen = camera->WorldToViewport(car->Transform().ToWorld(car->Bounds().centre)).XY();
    return Scale(seen - Vector2(0.5f, 0.5f), Get<RectTransform>()->Size());
}

Routine NewCarMoment::Present(std::string carNameKey) {
    // The car is looked up only after the icons have flown, since another may be current by then.
    co_await Seconds(IconFlights::seconds);
    Handle<GarageCar> car = CarOnPlate();
    if (!car) co_return;
    name->SetText("garage.yours", Make<Nembrio::Localization::LocalizedText>(carNameKey)->Value());
    banner->SetActive(true);
    Handle<SceneObject> shower = sparks->Create(&car->Object());
    for (const Handle<ParticleSystem>& burst : shower->GetAllBelow<ParticleSystem>()) burst->Play();

    // Each frame turns from this rotation and not from the last frame's, so rounding errors do not
    // add up.
    const Quaternion home = car->Transform().LocalRotation();
    for (float passed = 0; passed < turnTime && car && car == CarOnPlate(); passed += FrameTime()) {
        flash->SetOpacity(0.7f * Clamp01(1 - passed / flashTime));
        car->Transform().SetLocalRotation(home * Quaternion::Euler(0, 360 * Eased(passed / turnTime), 0));
        // The lamps are lit from 0 to 0.4 and from 0.8 to 1.2 seconds, two flashes in a turn.
        LightIndicators(*car, std::fmod(passed, 0.8f) < 0.4f ? 1 : 0);
        co_await NextFrame();
    }
    flash->SetOpacity(0);
    // The last frame seldom falls on the very end of the turn, so the rotation and the lamps are
    // set to rest here.
    if (car) {
        car->Transform().SetLocalRotation(home);
        LightIndicators(*car, 0);
    }
    co_await Seconds(1);
    banner->SetActive(false);
    if (shower) shower->Destroy();
}

} // namespace Lotmark::Garage
