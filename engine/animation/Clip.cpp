/*
 * Turns the animations in a model file into clips and registers itself as the reader of .glb and
 * .gltf files. A request brings a file and the name of a part; the model is read and each track of
 * the matching animation becomes a clip track with one curve for each number. Turns go through a
 * pass over their signs first, because the curves run each number on its own.
 */
#include "engine/animation/Clip.h"

#include "engine/render/files/ModelFile.h"

namespace engine {

DESCRIBE(ClipWrap) {
    c.VALUE(Once).VALUE(Loop).VALUE(PingPong).VALUE(Hold);
}
DESCRIBE(ClipTrack) {
    c.Name("ClipTrack").FIELD(path).FIELD(component).FIELD(field).FIELD(curves);
}
DESCRIBE(ClipEvent) {
    c.Name("ClipEvent").FIELD(time).FIELD(method).FIELD(text);
}
DESCRIBE(Clip) {
    c.Name("Clip").Base<Resource>();
    c.FIELD(name).FIELD(length).FIELD(wrap).FIELD(tracks).FIELD(events);
}

namespace {

// Straight lines between the keys, or steps.
Curve CurveOf(const ModelTrack& track, int number) {
    Curve curve;
    for (std::size_t i = 0; i < track.times.size(); i++)
        curve.keys.push_back({track.times[i], (&track.values[i].x)[number], 0, 0});
    // Both ends of a stretch get its slope: from 1 at 0 s to 3 at 0.5 s that is 4. Two keys at the
    // same time get 0, as there is no time to divide by. An infinite tangent marks a step.
    for (std::size_t i = 0; i + 1 < curve.keys.size(); i++) {
        CurveKey& from = curve.keys[i];
        CurveKey& to = curve.keys[i + 1];
        float time = to.time - from.time;
        from.outTangent = to.inTangent = track.isStepped ? std::numeric_limits<float>::infinity()
                                         : time > 0      ? (to.value - from.value) / time
                                                         : 0;
    }
    return curve;
}

// Each turn in the form that lies nearer to the one before, so that numbers between them turn the short way.
ModelTrack Unwound(ModelTrack track) {
    // The key before has already been turned over if it had to be, so one flip carries on through
    // the row.
    for (std::size_t i = 1; i < track.values.size(); i++) {
        if (Dot(track.values[i - 1], track.values[i]) < 0) track.values[i] = track.values[i] * -1;
    }
    return track;
}

Ref<Resource> ClipOf(const std::filesystem::path& file, std::string_view part) {
    auto model = ModelFile::Read(file);
    for (const ModelClip& from : model->clips) {
        if (from.name != part) continue;
        auto clip = Make<Clip>();
        clip->name = from.name;
        clip->wrap = from.loops ? ClipWrap::Loop : ClipWrap::Once;
        for (const ModelTrack& source : from.tracks) {
            bool isTurn = source.what == ModelTrack::What::Rotation;
            ModelTrack track = isTurn ? Unwound(source) : source;
            ClipTrack& made = clip->tracks.emplace_back();
            made.path = model->PathOf(source.node);
            made.field = isTurn                                      ? "rotation"
                         : source.what == ModelTrack::What::Position ? "position"
                                                                     : "scale";
            for (int number = 0; number < (isTurn ? 4 : 3); number++)
                made.curves.push_back(CurveOf(track, number));
            if (!track.times.empty()) clip->length = std::max(clip->length, track.times.back());
        }
        return clip;
    }
    // A name that the model doesn't have gives null.
    return nullptr;
}

// Nothing reads the variable; its initialiser is there to register the reader at program start.
[[maybe_unused]] const bool isClipReaderAdded =
    Resources::AddForm(ClassOf<Clip>(), {{".glb", ".gltf"}, nullptr, {}, ClipOf});

} // namespace
} // namespace engine
