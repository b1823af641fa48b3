/*
 * Turns the control points of a road into evenly spaced positions and rotations along a B-spline,
 * and copies lane profiles between roads and presets. CalculateVectors builds the knots from the
 * number of control points and the degree, so it must run again when either changes, before
 * CalculateCurveLength. The latter walks the curve in small parameter steps, adds up the straight
 * pieces and takes a sample whenever enough length has gathered. Presets share one static
 * reference to the last one created or applied, which LoadPreset reuses.
 */
#include "game/spare/TrafficRoad.h"

#include "engine/base/Files.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "game/world/roads/TrafficEditorConfig.h"
#include "game/world/roads/TrafficUtils.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(RoadProfile) {
    c.FIELD(isCarPath).FIELD(isGPSPath).FIELD(forwardLinesCount).FIELD(backwardLinesCount);
    c.FIELD(distanceBetweenDirections).FIELD(distanceBetweenLines).FIELD(lineWidth).FIELD(pointsDistance);
    c.FIELD(pavementOnLeft).FIELD(pavementOnRight).FIELD(pavementHeight);
    c.FIELD(outgoingPavementOffset).FIELD(incomingPavementOffset);
}
DESCRIBE(TrafficRoadControlPoint) {
    c.Base<Component>().FIELD(overrideDistance).FIELD(pointsDistance);
}
DESCRIBE(TrafficRoad) {
    c.Base<Component, RoadProfile>().FIELD(_curveDegree).FIELD(_calculationSteep).FIELD(controlPoints);
    c.FIELD(trafficPoints).FIELD(gpsPoints).FIELD(pavementPoints);
    c.FIELD(leftPavementDistance).FIELD(rightPavementDistance);
}
DESCRIBE(TrafficRoadPreset) {
    c.Base<Resource, RoadProfile>();
    c.FIELD(isPedestrianPath).FIELD(leftPavementDistance).FIELD(rightPavemntDistance);
}

void TrafficRoad::LoadPreset() {
    if (useLastLoadedPreset && TrafficRoadPreset::lastLoadedPreset)
        TrafficRoadPreset::lastLoadedPreset->ApplyToRoad(*this);
}

// The end knots are repeated so that the curve starts and ends at the outer control points. Five
// points of degree 2 give 0 0 0 1 2 3 3 3, so the parameter runs from 0 to 3.
void TrafficRoad::CalculateVectors() {
    int count = int(controlPoints->Children().size());
    Check(_curveDegree >= 1 && count > _curveDegree, "a road needs more control points than its degree");
    nV.clear();
    for (int i = 0; i <= count + _curveDegree; ++i)
        nV.push_back(std::clamp(i, _curveDegree, count) - _curveDegree);
}

float TrafficRoad::CalculateCurveLength() {
    controlPositions.clear();
    for (const Ref<SceneObject>& child : controlPoints->Children())
        controlPositions.push_back(child->Transform().Position());
    // The loop below would never end with a step of zero.
    if (_calculationSteep <= 0) _calculationSteep = 0.1f;
    if (pointsDistance <= 0) pointsDistance = 1;
    const float step = _calculationSteep;
    Vector3 previous = controlPositions.front();
    positions = {previous};
    rotations = {Quaternion::LookRotation(PointAt(step) - previous)};

    float u = 0, sinceSample = 0, total = 0, spacing = pointsDistance;
    for (; u < float(nV.back()); u += step) {
        Vector3 current = PointAt(u);
        TrafficUtils::DrawGLLine(previous, current, Color::White());
        float piece = Distance(std::exchange(previous, current), current);
        total += piece;
        sinceSample += piece;
        spacing = SpacingAt(u);
        if (sinceSample < spacing) continue;
        AddSample(PointAt(u - step), current);
        // The excess is carried over so that rounding to whole steps doesn't add up: at a spacing
        // of 20, a sample taken at 20.3 leaves 0.3.
        sinceSample -= spacing;
    }
    // The end takes the place of a last sample that lies near it.
    if (sinceSample <= spacing / 2) positions.pop_back(), rotations.pop_back();
    // The loop leaves u one step past the last measured point, which is in previous; the point
    // behind that one is therefore two steps back.
    AddSample(PointAt(u - 2 * step), previous);
    return total;
}

// Blends the results for i and i + 1 of the level below, down to the control points at level 0.
// The top call takes the span of u as i, which keeps the knot difference above zero.
Vector3 TrafficRoad::DeBoor(int r, int i, float u) const {
    if (r == 0) return controlPositions.at(i);
    float share = (u - float(nV[i + r])) / float(nV[i + _curveDegree + 1] - nV[i + r]);
    return TrafficUtils::Lerp(DeBoor(r - 1, i, u), DeBoor(r - 1, i + 1, u), share);
}

Vector3 TrafficRoad::PointAt(float u) const {
    // The clamp lets the end of the curve use the last span: with a last knot of 3, u = 3 is
    // worked out in span 2.
    return DeBoor(_curveDegree, std::clamp(int(u), 0, nV.back() - 1), u);
}

float TrafficRoad::SpacingAt(float u) const {
    int span = int(u), last = int(controlPositions.size()) - 1;
    bool isLate = u - float(span) > 0.5f;
    int deciding = span == 0 && !isLate ? 0 : span + 1;
    if (deciding == last - 1 && isLate) deciding = last;
    auto own = controlPoints->Children()[deciding]->Get<TrafficRoadControlPoint>();
    return own && own->overrideDistance ? own->pointsDistance : pointsDistance;
}

void TrafficRoad::AddSample(const Vector3& behind, const Vector3& position) {
    positions.push_back(position);
    rotations.push_back(Quaternion::LookRotation(position - behind));
}

Ref<TrafficRoadPreset> TrafficRoadPreset::CreateNew(const TrafficRoad& road) {
    lastLoadedPreset = Make<TrafficRoadPreset>();
    // Copies only the RoadProfile part; the preset's other fields keep their defaults.
    static_cast<RoadProfile&>(*lastLoadedPreset) = road;
    return lastLoadedPreset;
}

std::vector<Ref<TrafficRoadPreset>> TrafficRoadPreset::GetPresets() {
    engine::Path folder = TrafficUtils::Config()->assetDirectoryPathForRoadPressets;
    // Adding an empty part and taking the parent gives the same folder with or without a closing
    // slash; relative_path then drops a leading root.
    return resources.LoadAll<TrafficRoadPreset>((folder / "").parent_path().relative_path().string());
}

void TrafficRoadPreset::ApplyToRoad(TrafficRoad& road) {
    lastLoadedPreset = Ref<TrafficRoadPreset>(this);
    static_cast<RoadProfile&>(road) = *this;
}

} // namespace TrafficSystem
