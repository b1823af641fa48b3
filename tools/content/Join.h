#pragma once

#include "tools/content/Facet.h"

#include <optional>

namespace content {

// A part of a join that looks different: the strips from one rail to another, between two places.
struct JoinRegion {
    int firstStrip = 0;
    int lastStrip = 0;
    float from = 0;
    float to = 0;
    bool remove = false;
    // A pane is set into the faces: the border stays, the pane lies deeper and may go to another mesh.
    bool isPane = false;
    float border = 0;
    float depth = 0;
    Finish finish;
    Finish reveal;               // the sides of the recess
    std::optional<Finish> frame; // the border, if not like the strip
};

// A skin over rails: strips of faces between neighbouring rails, from the first place to the last.
struct Join {
    std::vector<float> places;
    std::vector<std::vector<Vector3>> rails; // one point for each place
    std::vector<Finish> finishes;            // of the strip that starts at each rail
    std::vector<JoinRegion> regions;         // later ones win
    bool closed = false;                     // one more strip leads from the last rail to the first
    bool firstEnd = true;
    bool lastEnd = true;
    bool isHalf = false; // closed by its own mirror image at x = 0
    Finish endFinish;

    Facets Make() const;
};

} // namespace content
