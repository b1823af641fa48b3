/*
 * Dresses a ghost car at random when it is created. It works on a copy of the blueprint's
 * settings, or on new ones without a blueprint, draws an index for each kind of part and hands the
 * result to Wear as text.
 */
#include "game/garage/customizing/GhostCustomizer.h"

#include "engine/base/Random.h"
#include "framework/core/logging/Log.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(GhostCustomizer) {
    c.Base<CarAssembler>().FIELD(blueprintProfile).FIELD(tint);
}

void GhostCustomizer::OnCreated() {
    CarAssembler::OnCreated();
    profile = blueprintProfile ? blueprintProfile->Copy() : Make<CarSettings>();
    const CompatibileParts* car = profile->CarParts();
    if (!car) return Nembrio::Log::ErrorFormat("There are no parts for a ghost of '{0}'.", profile->carID);

    profile->Init(profile->carID, "");
    profile->LoadParts();
    // Added before Wear, so that a paint update during the dressing is tinted as well.
    PaintUpdated.Add(this, &GhostCustomizer::Tint);
    DrawLook(*car);
    Wear(look.ToString());
}

void GhostCustomizer::DrawLook(const CompatibileParts& car) {
    auto anyOf = [](const auto& list) {
        // An empty list gives 0, so no range without values is drawn from.
        return list.empty() ? 0 : Random::Shared().Range(0, int(list.size()));
    };
    look.frontBumper = anyOf(car.frontBumpers);
    look.rearBumper = anyOf(car.rearBumpers);
    look.spoiler = anyOf(car.spoilers);
    look.hood = anyOf(car.hoods);
    look.rims = anyOf(profile->Config().rims);
    look.skirts = anyOf(car.skirts);
    look.exhaust = anyOf(car.exhausts);
    look.bodyColor = anyOf(car.bodyColors);
    look.rimColor = anyOf(car.rimColors);
}

void GhostCustomizer::Tint(const CarSettings& settings) {
    // With the default tint, a paint of (1, 0.5, 0, 1) becomes (0.62, 0.31, 0, 0.28).
    carPainter->PropertyBlock().Set(PropertyId::Of("_TintColor"), settings.BodyColor * tint);
    carPainter->ApplyToRenderers();
}

} // namespace Lotmark::Customization
