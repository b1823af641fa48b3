/*
 * Sets what the plan names itself: buildings, furnishing, bus shelters and parked cars, site by
 * site, then the things that belong to no site. All of it goes through Scenery::Set, which reports
 * a clash at the origin of the thing instead of leaving it out. Furnish runs this step first, so
 * that the random steps find these places taken.
 */
#include "tools/town/scenery/Scenery.h"

namespace town {

using namespace engine;

namespace {

void SetThing(Scenery& scenery, const Plan::Thing& thing, Pose pose) {
    const Item& item = scenery.catalogue.Get(thing.name, thing.origin);
    // A height from the plan is used as it is, not added to that of the ground.
    pose.height = thing.height.value_or(scenery.ground.On(pose.at).y);
    scenery.Set({&item, item.kind, pose, Vector3::One() * thing.scale}, thing.origin);
}

// It faces the street from behind the yard or the pavement.
void SetBuilding(Scenery& scenery, const Site& site) {
    const Item& item = scenery.catalogue.Get(site.plan->building, site.plan->origin);
    float front = site.HasYard() ? site.plan->yard.y / 2 + 0.4f
                                 : scenery.town.plan.QuarterAt(site.frame.at).setback + 0.6f;
    // The item is pushed back by its own front half and turned about, so that its face ends up at
    // the front line. With a yard 20 metres deep and a front half of 6, the face stands at 10.4
    // and the middle at 16.4.
    Pose pose = site.frame.Moved(0, front + item.bounds.Max().y).Turned(180);
    pose.height = scenery.ground.On(pose.at).y;
    scenery.Set({&item, item.kind, pose}, site.plan->origin);
}

// At the kerb just before the lay-by.
void SetShelter(Scenery& scenery, const Site& site) {
    const Way& way = *site.door.way;
    Plan::Thing shelter{site.plan->origin, "BusShelter"};
    SetThing(scenery, shelter, way.line.At(site.from - 2, way.HalfWidth() + 2.2f).Turned(-90));
}

void SetParkedCars(Scenery& scenery, const Site& site) {
    constexpr const char* models[] = {"ParkedCar", "ParkedSaloon", "ParkedVan", "ParkedPickup"};
    constexpr const char* colours[] = {"#c8372b", "#e8e6df", "#2f62a8", "#3d4148", "#e3b23c",
                                       "#4f8a7b", "#9fb4c4", "#7a3b4a", "#f0f0ee"};
    Random chance = scenery.ChanceFor(site.plan->name);
    // The upper bounds are the lengths of the two lists and must change with them.
    int model = chance.Range(0, 4), colour = chance.Range(0, 9);
    for (const Pose& pose : site.parkedCars) {
        const Item& item = scenery.catalogue.Get(models[model++ % 4], site.plan->origin);
        scenery.Set({.item = &item, .kind = item.kind, .pose = pose, .tint = colours[colour]},
                    site.plan->origin);
        // Steps of 2 through 9 colours meet each one before any returns, as in 7, 0, 2, 4, so
        // neighbours always differ.
        colour = (colour + 2) % 9;
    }
}

} // namespace

void SetNamedThings(Scenery& scenery) {
    for (const Site& site : scenery.town.sites) {
        if (!site.plan->building.empty()) SetBuilding(scenery, site);
        for (const Plan::Thing& thing : site.plan->furnishing.scenery)
            SetThing(scenery, thing, site.PoseOf(thing));
        if (site.plan->isBusStop) SetShelter(scenery, site);
        SetParkedCars(scenery, site);
    }
    for (const Plan::Thing& thing : scenery.town.plan.furnishing.scenery)
        SetThing(scenery, thing, Pose{thing.at}.Turned(thing.turn));
}

} // namespace town
