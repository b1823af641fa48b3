/*
 * Finds what the tracks of clips move, adds up their values by weight and writes the averages.
 * Bind comes first and stores an index into the parts for each track; Mix follows these indexes
 * once for each clip that shows; Apply divides by the total weight, writes and empties the sums
 * for the next round. All clips bound to one pose share its parts, so two clips that move the same
 * thing meet in one sum.
 */
#include "engine/animation/Pose.h"

#include "engine/animation/AnimationTarget.h"
#include "engine/base/Color.h"
#include "engine/base/Log.h"
#include "engine/base/Rect.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {

// Fields that are a row of floats, with the names of these.
struct FloatRow {
    const Class* type;
    std::string_view names;
};

const std::vector<FloatRow>& Rows() {
    static const std::vector<FloatRow> rows = {{&ClassOf<float>(), "x"},     {&ClassOf<Vector2>(), "xy"},
                                               {&ClassOf<Vector3>(), "xyz"}, {&ClassOf<Vector4>(), "xyzw"},
                                               {&ClassOf<Color>(), "rgba"},  {&ClassOf<Rect>(), "xywh"}};
    return rows;
}

// Null for a type that isn't a row of floats; types are compared by the address of their
// description.
const FloatRow* RowOf(const Class& type) {
    for (const FloatRow& row : Rows()) {
        if (row.type == &type) return &row;
    }
    return nullptr;
}

} // namespace

// With a length of 2, 2.5 seconds become 0.5 in a loop, 1.5 on the way back of a ping-pong and 2
// otherwise. A clip without length stays at 0.
float TimeInClip(float seconds, float length, ClipWrap wrap) {
    if (length <= 0) return 0;
    switch (wrap) {
    case ClipWrap::Loop: return Repeat(seconds, length);
    case ClipWrap::PingPong: return PingPong(seconds, length);
    default: return std::clamp(seconds, 0.0f, length);
    }
}

BoundClip Pose::Bind(Ref<Clip> clip) {
    BoundClip bound{std::move(clip), {}};
    if (!bound.clip) return bound;
    for (const ClipTrack& track : bound.clip->tracks) {
        int place = Find(track);
        if (place < 0)
            LogWarning(root->Path() + " has no " + track.path + " " + track.component + " " + track.field +
                       " for the clip " + bound.clip->name);
        // Failed tracks are entered as well, with -1, because Mix uses one index for both the
        // tracks and their places.
        bound.places.push_back(place);
    }
    return bound;
}

int Pose::Find(const ClipTrack& track) {
    // The same path, component and field give the same part, whichever clip asks. That is what
    // lets clips blend.
    std::string key = track.path + "|" + track.component + "|" + track.field;
    for (std::size_t i = 0; i < parts.size(); i++) {
        if (parts[i].key == key) return int(i);
    }
    Handle<SceneObject> object = track.path.empty() ? root : root->Child(track.path);
    if (!object) return -1;
    Part part;
    part.key = key;
    // The sum holds four numbers, so further curves are left out.
    part.count = int(std::min<std::size_t>(track.curves.size(), 4));
    if (track.component.empty()) {
        static const std::unordered_map<std::string_view, Part::What> names = {
            {"position", Part::What::Position},
            {"rotation", Part::What::Rotation},
            {"angles", Part::What::Angles},
            {"scale", Part::What::Scale}};
        std::string_view name = track.field;
        std::size_t dot = name.find('.');
        auto found = names.find(name.substr(0, dot));
        if (found == names.end()) return -1;
        part.what = found->second;
        if (dot != name.npos) {
            std::size_t axis = std::string_view("xyz").find(name[dot + 1]);
            // A single axis needs exactly one curve: "angles.y" starts at number 1. One number of
            // a rotation is refused, since the four only make a turn together.
            if (axis == name.npos || part.what == Part::What::Rotation || part.count != 1) return -1;
            part.first = int(axis);
        }
        part.transform = &object->Transform();
    } else {
        const Class* type = Registry::FindShort(track.component);
        if (!type) type = Registry::Find(track.component);
        part.component = type ? object->Get(*type) : nullptr;
        if (!part.component || !FindField(part, track)) return -1;
        // Both casts are done once at binding, so that applying the pose needs none.
        part.renderer = dynamic_cast<Renderer*>(part.component.Get());
        part.target = dynamic_cast<AnimationTarget*>(part.component.Get());
    }
    parts.push_back(std::move(part));
    return int(parts.size()) - 1;
}

// "color" means all its numbers, "color.a" one of them.
bool Pose::FindField(Part& part, const ClipTrack& track) {
    std::string_view name = track.field;
    std::size_t dot = name.find('.');
    Place field = Place{&part.component->GetClass(), part.component->Data()}.Member(name.substr(0, dot));
    if (!field) return false;
    part.type = field.type;
    part.field = field.data;
    const FloatRow* row = RowOf(*field.type);
    if (!row) return field.type == &ClassOf<bool>() || field.type == &ClassOf<std::int32_t>();
    if (dot == name.npos) return part.count <= int(row->names.size());
    std::size_t number = row->names.find(name[dot + 1]);
    part.first = int(number);
    return number != row->names.npos && part.count == 1;
}

void Pose::Mix(const BoundClip& clip, float time, float weight) {
    // A weight of 0 or less adds nothing, so the division in Apply has a positive total.
    if (!clip.clip || weight <= 0) return;
    for (std::size_t i = 0; i < clip.places.size(); i++) {
        if (clip.places[i] < 0) continue;
        Part& part = parts[clip.places[i]];
        std::array<float, 4> values = {};
        for (int k = 0; k < part.count; k++) values[k] = clip.clip->tracks[i].curves[k].Evaluate(time);
        float sign = 1;
        if (part.what == Part::What::Rotation && part.weight > 0) {
            // The same turn has two forms; the nearer one mixes well.
            float nearness = 0;
            // The sum so far stands for the turn mixed up to now. A negative product means the new
            // one lies on the far side and would cancel it out, so it is added with its sign
            // reversed.
            for (int k = 0; k < 4; k++) nearness += values[k] * part.sum[k];
            if (nearness < 0) sign = -1;
        }
        // The weights needn't add up to 1: 2 and 6, each with weight 1, make 8, which Apply
        // divides by 2 to get 4.
        for (int k = 0; k < part.count; k++) part.sum[k] += values[k] * (weight * sign);
        part.weight += weight;
    }
}

void Pose::Apply() {
    told.clear();
    for (Part& part : parts) {
        // What no clip has touched since the last call keeps its present value.
        if (part.weight <= 0) continue;
        for (float& number : part.sum) number /= part.weight;
        Write(part);
        // A target with several moved fields is entered once. It is told after the loop, when all
        // parts have been written.
        if (part.target && part.component && std::find(told.begin(), told.end(), part.target) == told.end())
            told.push_back(part.target);
        part.sum = {};
        part.weight = 0;
    }
    for (AnimationTarget* target : told) target->OnAnimationApplied();
}

void Pose::Write(Part& part) {
    const auto& v = part.sum;
    if (Transform* transform = part.transform.Get()) {
        // Starts from the present value, so a track for one axis leaves the other two as they are.
        auto whole = [&](const Vector3& present) {
            Vector3 value = present;
            for (int k = 0; k < part.count; k++) value[part.first + k] = v[k];
            return value;
        };
        switch (part.what) {
        case Part::What::Position: transform->SetLocalPosition(whole(transform->LocalPosition())); break;
        case Part::What::Rotation: transform->SetLocalRotation(Quaternion{v[0], v[1], v[2], v[3]}); break;
        case Part::What::Angles: transform->SetLocalAngles(whole(transform->LocalAngles())); break;
        default: transform->SetLocalScale(whole(transform->LocalScale())); break;
        }
        return;
    }
    // The handles are asked at each write, because the object or component may have gone since
    // binding.
    if (!part.component) return;
    // Blended switches and whole numbers need a decision: a bool is true from 0.5 on, and 2.6
    // becomes 3.
    if (part.type == &ClassOf<bool>())
        *static_cast<bool*>(part.field) = v[0] >= 0.5f;
    else if (part.type == &ClassOf<std::int32_t>())
        *static_cast<std::int32_t*>(part.field) = std::int32_t(std::lround(v[0]));
    else
        std::copy_n(v.begin(), part.count, static_cast<float*>(part.field) + part.first);
    if (part.renderer) part.renderer->MarkChanged();
}

} // namespace engine
