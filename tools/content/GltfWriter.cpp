/*
 * Writes a model as binary glTF. Writer fills one tinygltf model step by step: materials, joints,
 * meshes, nodes and clips, each in the order of the source, so that the numbers by which they
 * refer to each other stay valid. All vertex, index and animation data goes through Add into a
 * single buffer. Along the way everything is mirrored in x, and what glTF has no field for, such
 * as layers, tags and components, goes into the extras.
 */
#include "tools/content/GltfWriter.h"

#include "engine/base/Random.h"
#include "engine/render/files/ModelExtras.h"

#include <map>
#include <sstream>
#include <tiny_gltf.h>

namespace content {
namespace {

using tinygltf::Value;

// glTF is right-handed: x points the other way.
std::array<float, 3> Mirrored(const Vector3& v) {
    // Negating 0 would give -0, so zero is written as plain 0.
    return {v.x == 0 ? 0 : -v.x, v.y, v.z};
}
std::vector<double> Mirrored(const Quaternion& q) {
    // Mirroring x leaves a turn about the x axis as it is and reverses turns about y and z.
    return {q.x, -q.y, -q.z, q.w};
}

// One corner as the graphics card sees it.
struct Vertex {
    std::array<float, 3> position;
    std::array<float, 3> normal;
    std::array<uint8_t, 4> color;
    std::array<float, 2> uv{};
    std::array<uint8_t, 4> joints{};
    std::array<float, 4> weights{};

    // Makes a vertex the key of a map. Corners merge when all fields are equal, so edges between
    // different normals or colours stay sharp.
    auto operator<=>(const Vertex&) const = default;
};

// Upright glass is lighter towards its top, as the sky in it is, and no pane is like the next.
float GlassTone(const Facet& facet, size_t corner) {
    if (facet.finish.kind != SurfaceKind::Window || std::abs(facet.Normal().y) > 0.1f) return 1;
    auto [low, high] = std::ranges::minmax(facet.points, {}, &Vector3::y);
    // The middle between the first corner and the one opposite it, rounded to hundredths, is the
    // seed. All corners of a pane thus share one random factor, and the same pane gets the same
    // tone each time.
    Vector3 middle = (facet.points[0] + facet.points[facet.points.size() / 2]) / 2;
    auto seed = std::lround(middle.x * 100) * 73856093 ^ std::lround(middle.y * 100) * 19349663 ^
                std::lround(middle.z * 100) * 83492791;
    float height = engine::InverseLerp(low.y, high.y, facet.points[corner].y);
    // The bottom gets 0.72 and the top 1.67, before the random factor. Values above 1 brighten the
    // colour, and MakeVertex caps the result.
    return engine::Lerp(0.72f, 1.67f, height) * engine::Random(uint32_t(seed)).Range(0.85f, 1.15f);
}

// Good for one call of Write, because each step appends to the same gltf. The order in Write
// matters: vertices look up joints, and nodes look into the finished meshes.
class Writer {
public:
    explicit Writer(const Model& model) : source(model) {
        gltf.asset.version = "2.0";
        gltf.buffers.emplace_back();
        gltf.scenes.emplace_back();
        // The scene names just the first node, so node 0 must be the root and the others must hang
        // below it to be shown.
        gltf.scenes[0].nodes = {0};
        gltf.defaultScene = 0;
    }

    std::string Write() {
        WriteMaterials();
        WriteJoints();
        for (const ModelMesh& mesh : source.meshes) WriteMesh(mesh);
        for (const ModelNode& node : source.nodes) WriteNode(node);
        for (const ModelClip& clip : source.clips) WriteClip(clip);
        std::ostringstream stream;
        tinygltf::TinyGLTF writer;
        // The last two arguments ask for no indentation and for the binary form, so the string may
        // contain zero bytes.
        if (!writer.WriteGltfSceneToStream(&gltf, stream, false, true))
            throw std::runtime_error("glTF was refused");
        return stream.str();
    }

private:
    void WriteMaterials() {
        for (const ModelMaterial& material : source.materials) {
            tinygltf::Material out;
            out.name = material.name;
            // Painted materials take the one paint of the model in place of their own colour.
            const Color& c = material.isPainted ? source.paint : material.color;
            out.pbrMetallicRoughness.baseColorFactor = {c.r, c.g, c.b, c.a};
            // glTF materials are opaque unless told otherwise and would ignore the alpha.
            if (c.a < 1) out.alphaMode = "BLEND";
            Value::Object extras{{engine::modelextras::Shader, Value(material.shader)}};
            if (!material.picture.empty()) extras[engine::modelextras::Picture] = Value(material.picture);
            out.extras = Value(extras);
            gltf.materials.push_back(out);
        }
    }

    // All bones make one skin, in the order of their nodes.
    void WriteJoints() {
        std::vector<float> inverses;
        tinygltf::Skin skin;
        for (size_t i = 0; i < source.nodes.size(); i++) {
            if (!source.nodes[i].isBone) continue;
            // Vertices store this number in one byte, so a model can have at most 256 bones.
            joints[static_cast<int>(i)] = static_cast<uint8_t>(skin.joints.size());
            skin.joints.push_back(static_cast<int>(i));
            Matrix4 flip = Matrix4::Scale({-1, 1, 1});
            // Read from right to left: a mirrored point is turned back to the space of the model,
            // moved into that of the bone, and mirrored again. With one flip alone the skin would
            // be inside out.
            Matrix4 inverse = flip * source.WorldOf(static_cast<int>(i)).Inverse() * flip;
            inverses.insert(inverses.end(), inverse.Data(), inverse.Data() + 16);
        }
        // A skin without joints is not valid glTF, so a model without bones gets none.
        if (skin.joints.empty()) return;
        skin.inverseBindMatrices = Add(inverses, TINYGLTF_TYPE_MAT4, TINYGLTF_COMPONENT_TYPE_FLOAT, 16);
        gltf.skins.push_back(skin);
    }

    void WriteMesh(const ModelMesh& mesh) {
        tinygltf::Mesh out;
        out.name = mesh.name;
        // One submesh for each material, in the order of the materials.
        std::map<int, std::vector<const Facet*>> slots;
        // The pointers refer to the facets of the source, which does not change while writing.
        for (const Facet& facet : mesh.facets) slots[facet.finish.material].push_back(&facet);
        for (const auto& [material, facets] : slots) {
            tinygltf::Primitive part = WriteFacets(facets);
            part.material = material;
            out.primitives.push_back(part);
        }
        gltf.meshes.push_back(out);
    }

    tinygltf::Primitive WriteFacets(const std::vector<const Facet*>& facets) {
        std::vector<Vertex> vertices;
        std::map<Vertex, uint32_t> numbers;
        std::vector<uint32_t> indices;
        for (const Facet* facet : facets) {
            std::vector<uint32_t> corners;
            for (size_t i = 0; i < facet->points.size(); i++) {
                Vertex vertex = MakeVertex(*facet, i);
                // When the vertex is already known, emplace leaves the map alone and entry holds
                // its earlier number; otherwise it gets the next free one.
                auto [entry, isNew] = numbers.emplace(vertex, static_cast<uint32_t>(vertices.size()));
                if (isNew) vertices.push_back(vertex);
                corners.push_back(entry->second);
            }
            std::vector<int> order = Triangulate(facet->points);
            for (size_t i = 0; i < order.size(); i += 3) {
                // Facets run clockwise seen from outside, while the front of a glTF triangle runs
                // counterclockwise. Swapping the last two corners turns 0, 1, 2 into 0, 2, 1.
                for (size_t corner : {i, i + 2, i + 1}) indices.push_back(corners[order[corner]]);
            }
        }

        tinygltf::Primitive part;
        part.mode = TINYGLTF_MODE_TRIANGLES;
        WriteShape(vertices, part);
        // An attribute has to cover all vertices of a primitive, so one face with a picture is
        // enough to write the column; corners without a place in a picture hold zeros.
        if (std::ranges::any_of(facets, [](const Facet* facet) { return !facet->uvs.empty(); }))
            WriteColumn(vertices, part, "TEXCOORD_0", &Vertex::uv, TINYGLTF_COMPONENT_TYPE_FLOAT);
        if (std::ranges::any_of(facets, [](const Facet* facet) { return !facet->finish.bones.empty(); })) {
            WriteColumn(vertices, part, "JOINTS_0", &Vertex::joints, TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE);
            WriteColumn(vertices, part, "WEIGHTS_0", &Vertex::weights, TINYGLTF_COMPONENT_TYPE_FLOAT);
        }
        // The largest number here is at most 65534, which leaves out 65535, a value that glTF
        // forbids in 16-bit indices.
        if (vertices.size() < 65536) {
            std::vector<uint16_t> small(indices.begin(), indices.end());
            part.indices = Add(small, TINYGLTF_TYPE_SCALAR, TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT, 1);
        } else {
            part.indices = Add(indices, TINYGLTF_TYPE_SCALAR, TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT, 1);
        }
        // The last view is that of the indices just added, so this must directly follow their Add.
        gltf.bufferViews.back().target = TINYGLTF_TARGET_ELEMENT_ARRAY_BUFFER;
        return part;
    }

    // What every primitive has: positions with their bounds, normals and colours.
    void WriteShape(const std::vector<Vertex>& vertices, tinygltf::Primitive& part) {
        WriteColumn(vertices, part, "POSITION", &Vertex::position, TINYGLTF_COMPONENT_TYPE_FLOAT);
        // glTF requires bounds for positions. The reference must not be used after the next
        // WriteColumn, as a growing vector of accessors may move its elements.
        tinygltf::Accessor& positions = gltf.accessors.back();
        for (int axis = 0; axis < 3; axis++) {
            auto coordinate = [axis](const Vertex& v) { return v.position[axis]; };
            positions.minValues.push_back(std::ranges::min(vertices, {}, coordinate).position[axis]);
            positions.maxValues.push_back(std::ranges::max(vertices, {}, coordinate).position[axis]);
        }
        WriteColumn(vertices, part, "NORMAL", &Vertex::normal, TINYGLTF_COMPONENT_TYPE_FLOAT);
        WriteColumn(vertices, part, "COLOR_0", &Vertex::color, TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE);
        // Tells readers to take the bytes 0 to 255 as 0 to 1. It applies to the colours because
        // they were the last column added.
        gltf.accessors.back().normalized = true;
    }

    // One field of all vertices.
    template <class T, size_t Count>
    void WriteColumn(const std::vector<Vertex>& vertices, tinygltf::Primitive& part, const char* name,
                     std::array<T, Count> Vertex::*field, int component) {
        // Each attribute is packed tightly into a view of its own instead of being interleaved
        // with the others.
        std::vector<T> values;
        for (const Vertex& vertex : vertices)
            values.insert(values.end(), (vertex.*field).begin(), (vertex.*field).end());
        part.attributes[name] = Add(values, static_cast<int>(Count), component, Count);
    }

    Vertex MakeVertex(const Facet& facet, size_t corner) const {
        // Baked shade, painted light and the tone of glass multiply into one factor; whatever a
        // face lacks counts as 1.
        float shade = facet.shades.empty() ? 1 : facet.shades[corner];
        if (!facet.lights.empty()) shade *= facet.lights[corner];
        shade *= GlassTone(facet, corner);
        auto dark = [&](uint8_t value) {
            // Rounds to the nearest number and caps it, since a factor above 1 could overflow the
            // byte: 100 * 0.72 gives 72, and 200 * 1.5 gives 255.
            return static_cast<uint8_t>(std::min(static_cast<float>(value) * shade + 0.5f, 255.0f));
        };
        const Color32& c = facet.finish.color;
        // The alpha carries the kind of the surface; the alpha of the facet's own colour is not
        // written.
        Vertex vertex{.position = Mirrored(facet.points[corner]),
                      .normal = Mirrored(facet.NormalAt(corner)),
                      .color = {dark(c.r), dark(c.g), dark(c.b), ToAlpha(facet.finish.kind)}};
        if (!facet.uvs.empty()) vertex.uv = {facet.uvs[corner].x, facet.uvs[corner].y};
        std::vector<std::pair<int, float>> weights = WeightsOf(facet.points[corner], facet.finish.bones);
        for (size_t i = 0; i < weights.size(); i++) {
            // WeightsOf gives at most two entries, so the other places stay 0. A number in the
            // finish that is no bone makes at() throw.
            vertex.joints[i] = joints.at(weights[i].first);
            vertex.weights[i] = weights[i].second;
        }
        return vertex;
    }

    // The nearest two of the bones that may move the point, by their distance.
    std::vector<std::pair<int, float>> WeightsOf(const Vector3& point, const std::vector<int>& bones) const {
        std::vector<std::pair<int, float>> weights;
        for (int bone : bones) {
            float distance = DistanceToBone(point, bone);
            // The fourth power lets the nearer bone win clearly: distances 0.1 and 0.2 end up as
            // weights of about 0.94 and 0.06. The small addend avoids a division by zero for a
            // point on the bone.
            weights.push_back({bone, 1 / (distance * distance * distance * distance + 1e-7f)});
        }
        // A stable sort keeps equally near bones in the order of the list, so the same model gives
        // the same weights.
        std::ranges::stable_sort(weights, std::greater(), &std::pair<int, float>::second);
        if (weights.size() > 2) weights.resize(2);
        // The sum is taken after the cut to two, so that the remaining weights add up to 1 as glTF
        // demands.
        float sum = 0;
        for (auto& [bone, weight] : weights) sum += weight;
        for (auto& [bone, weight] : weights) weight /= sum;
        return weights;
    }

    // A bone reaches from its own place to that of its first child.
    float DistanceToBone(const Vector3& point, int bone) const {
        // Bones are taken at their place in the world and the point as it stands, so the points of
        // a mesh with bones must be given in world space at rest.
        Vector3 start = source.WorldOf(bone).Position();
        Vector3 way;
        for (size_t i = 0; i < source.nodes.size(); i++) {
            if (source.nodes[i].parent != bone) continue;
            way = source.WorldOf(static_cast<int>(i)).Position() - start;
            break;
        }
        // A bone without children has no way to go along, and the distance is that to its own
        // place.
        float part =
            way.LengthSquared() > 0 ? engine::Clamp01(Dot(point - start, way) / way.LengthSquared()) : 0;
        return Distance(point, start + way * part);
    }

    void WriteNode(const ModelNode& node) {
        tinygltf::Node out;
        out.name = node.name;
        // Nodes are appended in the order of the source, so this is also the number there. A
        // parent must come before its children, because its entry is used right away.
        int index = static_cast<int>(gltf.nodes.size());
        if (node.parent >= 0) gltf.nodes[node.parent].children.push_back(index);
        auto position = Mirrored(node.position);
        out.translation = {position.begin(), position.end()};
        Quaternion rotation = node.rotation;
        // A glTF camera looks along -z. This quaternion is a half turn about y, which makes it
        // look along the +z of the node.
        if (node.camera) rotation = rotation * Quaternion{0, 1, 0, 0};
        out.rotation = Mirrored(rotation);
        // A scale has no direction, so its x is not negated.
        if (node.scale != Vector3::One()) out.scale = {node.scale.x, node.scale.y, node.scale.z};
        out.mesh = node.mesh;
        // Looks at the first primitive, so a mesh used by a node needs at least one face. Skin 0
        // exists whenever joints were written, since MakeVertex finds each of them among the
        // bones.
        if (node.mesh >= 0 && gltf.meshes[node.mesh].primitives[0].attributes.contains("JOINTS_0"))
            out.skin = 0;
        if (node.camera) out.camera = WriteCamera(*node.camera);
        out.extras = MakeExtras(node);
        gltf.nodes.push_back(out);
    }

    int WriteCamera(const ModelCamera& camera) {
        tinygltf::Camera out;
        out.type = "perspective";
        out.perspective.yfov = engine::ToRadians(camera.verticalDegrees);
        out.perspective.znear = camera.near;
        out.perspective.zfar = camera.far;
        gltf.cameras.push_back(out);
        return static_cast<int>(gltf.cameras.size()) - 1;
    }

    static Value MakeExtras(const ModelNode& node) {
        using namespace engine::modelextras;
        Value::Object extras;
        if (!node.layer.empty()) extras[Layer] = Value(node.layer);
        if (!node.tag.empty()) extras[Tag] = Value(node.tag);
        if (!node.walk.empty()) extras[Walk] = Value(node.walk);
        // Written just when it departs from the usual: an active node carries no entry.
        if (!node.active) extras[Active] = Value(false);
        if (!node.levels.empty()) {
            Value::Array levels;
            for (float level : node.levels) levels.push_back(Value(static_cast<double>(level)));
            extras[Levels] = Value(levels);
        }
        if (!node.components.empty()) {
            Value::Object components;
            for (const auto& [name, fields] : node.components) {
                Value::Object values;
                // The fields of components stay text; nothing is converted here.
                for (const auto& [field, text] : fields) values[field] = Value(text);
                components[name] = Value(values);
            }
            extras[Components] = Value(components);
        }
        return extras.empty() ? Value() : Value(extras);
    }

    void WriteClip(const ModelClip& clip) {
        tinygltf::Animation out;
        out.name = clip.name;
        if (clip.loop) out.extras = Value(Value::Object{{engine::modelextras::Loop, Value(true)}});
        for (const ModelTrack& track : clip.tracks) {
            int times = Add(track.times, TINYGLTF_TYPE_SCALAR, TINYGLTF_COMPONENT_TYPE_FLOAT, 1);
            // glTF requires bounds for the times of an animation. They rise along the track, so
            // the first and last are the smallest and largest; a track needs at least one.
            gltf.accessors[times].minValues = {track.times.front()};
            gltf.accessors[times].maxValues = {track.times.back()};
            // Rotation and translation get a sampler each but share the accessor of the times, so
            // both need as many values as there are times.
            auto add = [&](const char* path, int values) {
                tinygltf::AnimationSampler sampler;
                sampler.input = times;
                sampler.output = values;
                tinygltf::AnimationChannel channel;
                // The number is read before the push below, so it is the place that this sampler
                // is about to take.
                channel.sampler = static_cast<int>(out.samplers.size());
                channel.target_node = track.node;
                channel.target_path = path;
                out.samplers.push_back(sampler);
                out.channels.push_back(channel);
            };
            std::vector<float> turns;
            for (const Quaternion& q : track.rotations) {
                for (double value : Mirrored(q)) turns.push_back(static_cast<float>(value));
            }
            add("rotation", Add(turns, TINYGLTF_TYPE_VEC4, TINYGLTF_COMPONENT_TYPE_FLOAT, 4));
            // Without a translation channel the node keeps the position from WriteNode.
            if (track.positions.empty()) continue;
            std::vector<float> moves;
            for (const Vector3& p : track.positions) {
                for (float value : Mirrored(p)) moves.push_back(value);
            }
            add("translation", Add(moves, TINYGLTF_TYPE_VEC3, TINYGLTF_COMPONENT_TYPE_FLOAT, 3));
        }
        gltf.animations.push_back(out);
    }

    // Appends the values to the one buffer and gives the number of their accessor.
    template <class T>
    int Add(const std::vector<T>& values, int type, int component, size_t width) {
        std::vector<unsigned char>& data = gltf.buffers[0].data;
        // Pads to a multiple of 4, as glTF wants data aligned to its component size: three 16-bit
        // indices take 6 bytes, so the next view starts at 8.
        data.resize((data.size() + 3) / 4 * 4);
        tinygltf::BufferView view;
        view.buffer = 0;
        view.byteOffset = data.size();
        view.byteLength = values.size() * sizeof(T);
        auto bytes = reinterpret_cast<const unsigned char*>(values.data());
        data.insert(data.end(), bytes, bytes + view.byteLength);
        gltf.bufferViews.push_back(view);
        tinygltf::Accessor accessor;
        accessor.bufferView = static_cast<int>(gltf.bufferViews.size()) - 1;
        accessor.componentType = component;
        accessor.type = type;
        // Counts whole elements and not single numbers: 12 floats of width 3 are 4 positions.
        accessor.count = values.size() / width;
        gltf.accessors.push_back(accessor);
        return static_cast<int>(gltf.accessors.size()) - 1;
    }

    // Held by reference, so the model must outlive the writer.
    const Model& source;
    tinygltf::Model gltf;
    // From the number of a node to its place in the skin, which is what vertices refer to.
    std::map<int, uint8_t> joints;
};

} // namespace

std::string WriteGltf(const Model& model) {
    return Writer(model).Write();
}

} // namespace content
