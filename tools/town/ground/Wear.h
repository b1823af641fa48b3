#pragma once

#include "engine/base/Random.h"
#include "tools/town/ground/Markings.h"

namespace town {

// Wears a town's roads and pavements, so that a driver sees the ground pass by.
class Wear {
public:
    Wear(const Town& town, std::vector<Marking>& markings) : town(town), markings(markings) {}

    void AddTo(const Way& way);
    // Two tracks as wheels leave them, so far right of a line's middle.
    void AddTracks(const Line& line, float from, float to, float right, Color32 ground, float darkest,
                   float fade);

private:
    // A strip of which each edge has a shade, without it at its ends.
    struct Strip {
        float left = 0, right = 0; // of the line's middle
        float leftShade = 1, rightShade = 1;
        Color32 color{};
        float height = 0;
        float fade = 0; // metres at both ends
    };

    void AddStrip(const Line& line, float from, float to, const Strip& strip);
    void AddLaneTracks(const Way& way);
    void AddGutter(const Way& way);
    void AddRepairs(const Way& way, engine::Random& chance);
    void AddVerge(const Way& way, engine::Random& chance);
    // The parts of its kerb without lay-bys and driveways.
    std::vector<std::pair<float, float>> FreeKerbOf(const Way& way, float margin) const;

    const Town& town;
    std::vector<Marking>& markings;
};

// The colour as many times as light.
Color32 Toned(Color32 color, float tone);

} // namespace town
