#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

namespace engine {

// What one level of quality draws; the values stand in content/quality.xml.
struct QualityLevel {
    std::string name;
    bool smoothFilter = false; // smooths edges in the finished picture
    int samples = 1;           // or smooths them while drawing
    int shadowMaps = 0;
    int shadowSize = 1024;    // pixels along a side of each map
    float shadowDistance = 0; // metres
    int lamps = 0;            // point and spot lights at a time
    float particles = 1;      // share of them
    bool softParticles = false;
    float detailBias = 1; // above 1: finer levels of detail stay longer
    int finestDetail = 0; // levels of detail before this one are never shown
    bool distortsDrops = false;
    bool plainLight = false;  // a simpler sky, and what shines mirrors only the haze
    float smallestShare = 0;  // things smaller than this share of their distance are not drawn
    float processorScale = 1; // of the world's width and height in pixels where the processor draws
};

// The quality of the picture, chosen by level. Level 2 counts until the game chooses, level 0 when the
// processor draws.
class Quality {
public:
    static std::vector<std::string> Names();
    static int Level();
    // Without expensive changes the smoothing of edges stays as it is.
    static void Set(int level, bool expensiveToo = true);
    static bool Set(std::string_view name, bool expensiveToo = true);
    static void Increase(bool expensiveToo = true);
    static void Decrease(bool expensiveToo = true);
    static const QualityLevel& Current();

    // Any value by the key under which tools know it ("ShadowDistance"); empty for an unknown one.
    static std::string Read(std::string_view key);

    inline static int graphicsTier = 0; // only stored
    inline static Event<> changed;
};

} // namespace engine
