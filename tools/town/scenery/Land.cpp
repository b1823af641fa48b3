/*
 * Sets what grows and stands at random in the town, and closes its rim. Each net of squares offers
 * at most one thing to a square, by a chance drawn from the net's name and the square's numbers.
 * Fillers inside the town go through Scenery::Try and so give way to what earlier steps have
 * claimed. Railings and woods go straight into the list of pieces, untested and without a claim,
 * so a step that ran after them would not notice them.
 */
#include "tools/town/scenery/Scenery.h"

namespace town {

using namespace engine;

namespace {

// Visits the middle of each square of a net over the land, with chance of its own.
void ForEachSquare(const Scenery& scenery, float spacing, const std::string& name,
                   const std::function<void(Vector2, Random&)>& visit) {
    // The net is centred on the origin and counts whole squares only: 400 metres at a spacing of
    // 30 give 6 columns each way, which leaves 20 metres bare on either side.
    int columns = int(scenery.ground.extent.width / 2 / spacing),
        rows = int(scenery.ground.extent.height / 2 / spacing);
    for (int x = -columns; x < columns; x++) {
        for (int z = -rows; z < rows; z++) {
            // With a chance for each square, a visitor may leave early or draw more often without
            // shifting what its neighbours get.
            Random chance = scenery.ChanceFor(name + " " + std::to_string(x) + " " + std::to_string(z));
            visit(Vector2{float(x) + 0.5f, float(z) + 0.5f} * spacing, chance);
        }
    }
}

Vector2 Scattered(const Vector2& middle, float spacing, Random& chance) {
    return middle + Vector2{chance.Range(-0.42f, 0.42f), chance.Range(-0.42f, 0.42f)} * spacing;
}

// What grows stands anyhow; what was put there stands square.
bool TryFiller(Scenery& scenery, const Plan::Quarter& quarter, const Vector2& at, Random& chance) {
    Piece piece = scenery.Choose(quarter.fillers, quarter, chance);
    bool isWild = piece.kind == Piece::Kind::Tree || !quarter.paving;
    // The whole numbers stop short of 4, so the turn is 0, 90, 180 or 270 degrees.
    piece.pose = Pose{at}.Turned(isWild ? chance.Range(0.0f, 360.0f) : 90 * float(chance.Range(0, 4)));
    // This must come before Try, which measures the feet at their final scale.
    if (isWild) piece.scale *= chance.Range(1.25f, 2.1f);
    return scenery.Try(piece, Scenery::Footing::Land);
}

void PlantWoods(Scenery& scenery, float from, float to, float spacing) {
    const Plan& plan = scenery.town.plan;
    Region banks = scenery.town.areas.water.Widened(5);
    ForEachSquare(scenery, spacing, "woods", [&](Vector2 middle, Random& chance) {
        Vector2 at = Scattered(middle, spacing, chance);
        float beyond = scenery.town.relief.Beyond(at);
        // The far bound is left out, so that two belts can meet at one distance without planting
        // it twice.
        if (beyond < from || beyond >= to || banks.Contains(at)) return;
        // The noise makes groves and the draw frays their edges: at a noise of 0.5, a draw above
        // -0.05 gives a Fir and one below it an Oak.
        const char* kind = Noise(at / 70) + chance.Range(-0.2f, 0.2f) > 0.45f ? "Fir" : "Oak";
        Pose pose = Pose{at, {0, 1}, scenery.ground.On(at).y - 0.5f}.Turned(chance.Range(0.0f, 360.0f));
        float size = chance.Range(1.9f, 2.7f) + beyond / 130;
        scenery.pieces.push_back(
            {&scenery.catalogue.Get(kind, plan.origin), Piece::Kind::Backdrop, pose, Vector3::One() * size});
    });
}

// The town lies to the left of the line, and the unseen wall begins on it.
void SetRails(Scenery& scenery, const Vector2& a, const Vector2& b) {
    bool isAtWater = scenery.town.relief.Beyond((a + b) / 2) < -1;
    const Item& item =
        scenery.catalogue.Get(isAtWater ? "Town/Prop/Railing" : "GuardRail", scenery.town.plan.origin);
    Vector2 ahead = (b - a).Normalized(), inwards = -RightOf(ahead) * 0.15f;
    // Rounding up means that panels are squeezed, never stretched: 10 metres with an item 4 metres
    // wide take 3 panels, each scaled to 0.83.
    int count = int(std::ceil(Distance(a, b) / item.bounds.width));
    for (int i = 0; i < count; i++) {
        Vector3 from = scenery.ground.On(Lerp(a, b, float(i) / float(count)) + inwards);
        Vector3 to = scenery.ground.On(Lerp(a, b, float(i + 1) / float(count)) + inwards);
        Pose pose{((from + to) / 2).XZ(), inwards.Normalized(), (from.y + to.y) / 2};
        float length = Distance(from.XZ(), to.XZ());
        scenery.pieces.push_back({&item,
                                  Piece::Kind::Backdrop,
                                  pose,
                                  {length / item.bounds.width, 1, 1},
                                  (to.y - from.y) / length,
                                  true});
    }
}

} // namespace

void FillLand(Scenery& scenery) {
    for (const Plan::Quarter& quarter : scenery.town.plan.quarters) {
        if (quarter.fillers.empty()) continue;
        ForEachSquare(scenery, quarter.spacing, quarter.name, [&](Vector2 middle, Random& chance) {
            // Each quarter's net covers the whole ground, so a square counts only for the quarter
            // that holds its middle. Comparing addresses works because both sides refer to the
            // plan's own list.
            if (scenery.town.relief.Beyond(middle) > 0 || &scenery.town.plan.QuarterAt(middle) != &quarter)
                return;
            // Each attempt draws a new spot and a new piece; after the third the square stays
            // empty.
            for (int attempt = 0; attempt < 3; attempt++) {
                if (TryFiller(scenery, quarter, Scattered(middle, quarter.spacing, chance), chance)) return;
            }
        });
    }
}

void AddEdge(Scenery& scenery) {
    for (const Outline& outline : scenery.town.areas.reachable.Outlines()) {
        for (size_t i = 0; i < outline.size(); i++) {
            const Vector2 &a = outline[i], &b = outline[(i + 1) % outline.size()];
            if (Distance(a, b) > 0.3f) SetRails(scenery, a, b);
        }
    }
    PlantWoods(scenery, 4, 40, 11);
    PlantWoods(scenery, 40, 220, 21);
}

} // namespace town
