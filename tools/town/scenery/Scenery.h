#pragma once

#include "engine/base/Random.h"
#include "tools/town/ground/Ground.h"
#include "tools/town/scenery/Catalogue.h"

namespace town {

// One house, tree or prop where it stands.
struct Piece {
    using Kind = Item::Kind;

    const Item* item = nullptr;
    Kind kind = Kind::Prop;
    Pose pose{};
    Vector3 scale{1, 1, 1};
    float slope = 0;       // rise of the ground along its x
    bool isTilted = false; // by that slope
    std::string tint{};

    engine::Quaternion Tilt() const {
        return engine::Quaternion::Euler(0, 0, engine::ToDegrees(engine::Atan(slope)));
    }
    engine::Matrix4 World() const;
    std::vector<Outline> InWorld(const std::vector<Outline>& own) const;
    // The faces of its coarsest level of detail, in its tint.
    content::Facets FarInWorld() const;
};

// All that stands in a town, and where there is room for more.
class Scenery {
public:
    enum class Footing { Land, OffAsphalt };

    Scenery(const Town& town, const Ground& ground, Catalogue& catalogue);

    // What the plan sets by hand; no room for it is a fault.
    void Set(const Piece& piece, const Origin& origin);
    // Stands it on the ground if there is room.
    bool Try(Piece piece, Footing footing);
    // Without asking.
    void Add(const Piece& piece);

    // Chance that depends on the plan's seed and this name alone, so that one street does not reshuffle
    // another.
    engine::Random ChanceFor(const std::string& name) const;
    // One of the choices, in one of the quarter's colours if it takes one.
    Piece Choose(const Choices& choices, const Plan::Quarter& quarter, engine::Random& chance);

    const Town& town;
    const Ground& ground;
    Catalogue& catalogue;
    std::vector<Piece> pieces;

private:
    struct Claim {
        Outline outline;
        std::string what;
    };

    static void Reserve(Grid<Claim>& claims, Outline outline, std::string what);
    void ReserveLanes();
    void ReserveRoads(const Site& site);
    // What a piece would stand in the way of, or nothing.
    std::optional<std::string> InTheWayOf(const Piece& piece) const;
    bool IsOnTerrace(const Piece& piece) const;

    Grid<Claim> floor, lanes;
};

// Sets up all that the plan asks for, by the steps below in their order.
void Furnish(Scenery& scenery);
void SetNamedThings(Scenery& scenery);
void AddRoadside(Scenery& scenery);
void AddHouses(Scenery& scenery);
void FillLand(Scenery& scenery);
void AddEdge(Scenery& scenery);

} // namespace town
