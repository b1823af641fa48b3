#pragma once

#include "tools/town/layout/Areas.h"
#include "tools/town/layout/Lanes.h"
#include "tools/town/layout/Relief.h"

namespace town {

// A plan, laid out: where everything lies, and what its names mean. Making one takes a moment only.
class Town {
public:
    // Throws std::runtime_error with file and line.
    explicit Town(const engine::Path& planFile);

    // The spot that a text names: "Bakery.bay2", "HighStreet 120 back kerb".
    Spot Find(const std::string& text, const Origin& asking) const;
    float GroundAt(const Vector2& point) const;
    // Metres to the nearest point of a GPS lane.
    float DistanceToGps(const Vector2& point) const;

    const Plan plan;
    const Streets streets;
    const std::deque<Site> sites;
    const Relief relief;
    const Areas areas;
    const Lanes lanes;
    const std::vector<Spot> spots; // all that have a name of their own

private:
    std::deque<Site> LayOutSites() const;
    std::vector<Spot> GatherSpots() const;
};

} // namespace town
