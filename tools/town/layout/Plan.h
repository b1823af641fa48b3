#pragma once

#include "tools/town/geometry/Line.h"
#include "tools/town/layout/Element.h"

#include <deque>

namespace town {

using engine::Color32;

// Names with how often each is to be chosen: "Block:3 Office".
using Choices = std::vector<std::string>;

// What a plan says, with every name resolved. sources/README.md tells what the parts mean. Lengths are
// metres.
struct Plan {
    struct Kind {
        std::string name;
        int lanes = 1; // in each direction
        bool isOneWay = false;
        bool hasDoubleLine = false;
        bool hasVerge = false; // grass between kerb and pavement
        float walk = 0;        // from the kerb to the far side of the pavement
        float lamps = 0;       // between two
        float radius = 0;      // of bends
        float limit = 0;       // km/h, or that of the quarter
        std::string trees;
    };
    enum class Control { None, Stop, Lights };
    struct Junction {
        Origin origin;
        std::string name;
        Vector2 at;
        float height = 0;
        Control control = Control::None;
        std::string main; // the street that need not stop
    };
    struct Point {
        Line::Corner corner;
        std::optional<float> height;
        const Junction* junction = nullptr;
    };
    struct Street {
        Origin origin;
        std::string name;
        const Kind* kind = nullptr;
        std::vector<Point> points;
    };
    struct Water {
        Outline outline;
    };
    struct Hill {
        Vector2 at;
        float radius = 0, height = 0;
    };
    // Even, paved ground on which nothing stands by chance.
    struct Terrace {
        Pose middle;
        Vector2 size;   // across and along its heading
        float fall = 0; // metres from its back to its front

        Outline Shape() const { return middle.Around(size.x, size.y); }
    };
    struct Quarter {
        Origin origin;
        std::string name;
        Outline outline;
        float limit = 50;
        Color32 tint;                  // on the map
        std::optional<Color32> paving; // of all its ground, or it is grass
        Color32 yards, yardRoads, paint;
        Choices houses, corners, fences, gardens;
        Choices props;                    // at the kerb
        Choices across;                   // over the street
        Choices fillers;                  // of the land between the streets
        std::vector<std::string> colours; // that tint the walls
        float gap = 0;                    // between houses
        float setback = 0;                // from the pavement to the houses
        float spacing = 0;                // of the fillers
        bool hasPavementLanes = false;
    };
    // Something that is set by hand, in the axes of a place or of the world.
    struct Thing {
        Origin origin;
        std::string name; // of a spot, or the template of a piece of scenery
        Vector2 at{};
        float turn = 0; // degrees
        float scale = 1;
        std::optional<float> height{}; // or it stands on the ground
    };
    struct Paving {
        Outline outline;
        Color32 color;
    };
    // A way for people over open ground, in the axes of its place.
    struct Stroll {
        Origin origin;
        std::vector<Vector2> points;
        float stay = 0; // seconds at each of its points
    };
    // A way through a yard, in the axes of its place.
    struct YardRoad {
        Line line;
        float width = 0;
        bool hasLanes = false; // two, with arrows
    };
    // Something painted onto a yard, in the axes of its place.
    struct Sign {
        enum class Shape { Box, Disc, Zebra, Hatch, Frame };

        Shape shape = Shape::Box;
        Vector2 at{};
        Vector2 size{};
        Color32 color{};
        int number = 0; // written into it, or 0
    };
    struct Furnishing {
        std::vector<Thing> spots, scenery;
        std::vector<Paving> pavings;
    };
    struct Place {
        Origin origin;
        std::string name;
        std::string on; // a spot of a street
        std::string building;
        Vector2 yard; // along the street and away from it; zero without one
        int bays = 2;
        bool hasRows = false;
        bool isBusStop = false, hasGarage = false, hasDealer = false, hasStarts = false;
        int ramps = 0;
        int parkedCars = 0;
        std::vector<Stroll> strolls;
        std::vector<YardRoad> yardRoads; // or one leads round
        std::vector<Sign> signs;         // a later one covers an earlier one
        Furnishing furnishing;
    };

    // Throws std::runtime_error with file and line.
    explicit Plan(const engine::Path& file);
    Plan(const Plan&) = delete;

    const Quarter& QuarterAt(const Vector2& point) const;

    Origin origin;
    std::string name;
    std::uint32_t seed = 0;
    Vector2 size;     // of what can be reached, about the origin
    float corner = 0; // its radius
    Vector2 mapSize;
    std::deque<Kind> kinds;
    std::deque<Junction> junctions;
    std::deque<Street> streets;
    std::deque<Quarter> quarters; // the last one has all that the others leave
    std::deque<Place> places;
    std::vector<Water> waters;
    std::vector<Hill> hills;
    std::vector<Terrace> terraces;
    Furnishing furnishing;
};

} // namespace town
