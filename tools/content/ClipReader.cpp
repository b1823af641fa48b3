/*
 * Turns the key poses of a clip into tracks of evenly spaced samples. Add files the numbers of
 * each pose under the node of its bone and keeps the latest time; Finish lays curves through them
 * and samples each bone over that whole length. So all poses have to be added before Finish is
 * called, and a reader serves one clip, as nothing empties it.
 */
#include "tools/content/ClipReader.h"

#include "tools/content/Attributes.h"

namespace content {
namespace {

constexpr float FrameTime = 1 / 12.0f; // seconds between the poses of the finished clip

Vector3 ValueAt(const std::array<std::vector<Vector2>, 3>& axes, float time) {
    Vector3 value;
    for (int axis = 0; axis < 3; axis++) value[axis] = CurveThrough(axes[axis], true).Evaluate(time);
    return value;
}

} // namespace

engine::Curve CurveThrough(const std::vector<Vector2>& points, bool smooth) {
    engine::Curve curve;
    for (const Vector2& p : points) curve.Add({p.x, p.y, 0, 0});
    // Two neighbouring points must not share a time, since the slope divides by the difference.
    auto slope = [&](size_t a, size_t b) {
        return (curve.keys[b].value - curve.keys[a].value) / (curve.keys[b].time - curve.keys[a].time);
    };
    for (size_t i = 0; i < curve.keys.size(); i++) {
        bool first = i == 0;
        bool last = i + 1 == curve.keys.size();
        if (first && last) break;
        // An end has one neighbour, so both its tangents take that one slope. Inside a smooth
        // curve the harmonic mean leans to the flatter side: slopes 1 and 3 give 2 * 1 * 3 / 4 =
        // 1.5, not 2.
        float in = first ? slope(i, i + 1) : slope(i - 1, i);
        float out = last ? in : slope(i, i + 1);
        // A smooth curve is flat where it turns back, so that it never bulges past its points.
        if (smooth && !first && !last) in = out = in * out <= 0 ? 0 : 2 * in * out / (in + out);
        curve.keys[i].inTangent = in;
        curve.keys[i].outTangent = out;
    }
    return curve;
}

void ClipReader::Add(const engine::XmlNode& pose, const Scope& scope, const Model& model) {
    float time = NumberOf(pose, scope, "time", 0);
    length = std::max(length, time);
    for (const engine::XmlAttribute& attribute : pose.attributes) {
        if (attribute.name == "time" || attribute.name == "if") continue;
        bool isMove = attribute.name.ends_with(".at");
        std::string bone = isMove ? attribute.name.substr(0, attribute.name.size() - 3) : attribute.name;
        Keys& keys = bones[model.NodeNamed(bone)];
        Vector3 value = VectorOf(pose, scope, attribute.name, {});
        for (int axis = 0; axis < 3; axis++)
            (isMove ? keys.moves : keys.turns)[axis].push_back({time, value[axis]});
    }
}

ModelClip ClipReader::Finish(const engine::XmlNode& element, const Scope& scope, const Model& model) const {
    ModelClip clip{.name = TextOf(element, scope, "name"), .loop = FlagOf(element, scope, "loop")};
    for (const auto& [index, keys] : bones)
        clip.tracks.push_back(MakeTrack(keys, length, index, model.nodes[index]));
    return clip;
}

ModelTrack ClipReader::MakeTrack(const Keys& keys, float length, int index, const ModelNode& node) {
    ModelTrack track{.node = index};
    // A bone with one pose keeps it.
    bool isStill = keys.turns[0].size() <= 1 && keys.moves[0].size() <= 1;
    // Taking off 0.01 keeps a rounding error from adding a step: 1 s gives 12 steps and 13
    // samples. For 0.3 s, 3.6 rounds up to 4 steps of 0.075 s, so the last sample still lands on
    // the end.
    int count = isStill ? 0 : std::max(1, static_cast<int>(std::ceil(length / FrameTime - 0.01f)));
    for (int i = 0; i <= count; i++) {
        float time = length * static_cast<float>(i) / static_cast<float>(std::max(count, 1));
        track.times.push_back(time);
        // Poses are relative to the node at rest, so its own rotation and position are put before
        // them.
        track.rotations.push_back(node.rotation * Quaternion::Euler(ValueAt(keys.turns, time)));
        if (!keys.moves[0].empty()) track.positions.push_back(node.position + ValueAt(keys.moves, time));
    }
    return track;
}

} // namespace content
