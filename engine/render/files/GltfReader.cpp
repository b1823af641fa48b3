/*
 * Reads a glTF file and turns it into the engine's own meshes, materials, nodes, bones and clips.
 * Read lets tiny_gltf parse the file, and a Converter then walks through the result in a fixed
 * order: meshes must exist before the skin gives them bind poses, and nodes must have their places
 * before bones and clips refer to them. Since glTF is right-handed, x is mirrored throughout,
 * which also affects rotations, bind poses and the order of triangle corners. Broken references
 * and lists that run past their buffer end the reading with an exception.
 */
#include "engine/render/files/GltfReader.h"

#include "engine/render/files/ModelExtras.h"

#include <tiny_gltf.h>

#include <numeric>

namespace engine {
namespace {

Vector3 Mirrored(const Vector3& v) {
    return {-v.x, v.y, v.z};
}
// Mirroring x keeps a turn about x but reverses those about y and z. A quarter turn about y, (0,
// 0.707, 0, 0.707), becomes (0, -0.707, 0, 0.707).
Quaternion Mirrored(const Quaternion& q) {
    return {q.x, -q.y, -q.z, q.w};
}

// Pictures are named by resource paths; those inside the file are not used.
bool IgnorePicture(tinygltf::Image*, const int, std::string*, std::string*, int, int, const unsigned char*,
                   int, void*) {
    // False would count as a failed picture and make the whole file fail to load.
    return true;
}

// Serves for one conversion: it adds to a single model, and it refers to the parsed file without
// copying it, so that file must outlive it.
class Converter {
public:
    explicit Converter(const tinygltf::Model& gltf) : gltf(gltf), model(std::make_shared<ModelFile>()) {}

    std::shared_ptr<ModelFile> Convert() {
        for (const tinygltf::Material& material : gltf.materials) AddMaterial(material);
        for (const tinygltf::Mesh& mesh : gltf.meshes) AddMesh(mesh);
        AddNodes();
        // A model has one list of bones, filled from the first skin.
        if (!gltf.skins.empty()) AddBones(gltf.skins.front());
        for (const tinygltf::Animation& animation : gltf.animations) AddClip(animation);
        return model;
    }

private:
    // An index into a list of the file; -1 stands for none.
    static int Checked(int index, std::size_t count, const char* what) {
        // With three entries, -1 to 2 pass while -2 and 3 throw. Since -1 passes, whoever uses the
        // result must expect it.
        if (index >= -1 && index < int(count)) return index;
        throw std::runtime_error(std::string("there is no ") + what + " " + std::to_string(index));
    }
    // Translates a node's index in the file into its index in the model. It works only after
    // AddNodes, and a node that no root of the scene leads to still has -1 here.
    int PlaceOf(int node) const {
        if (places.at(node) < 0) throw std::runtime_error("a bone or a moved node is not in the scene");
        return places[node];
    }

    // The numbers of an accessor, `width` for each entry.
    std::vector<float> Numbers(int accessorIndex, std::size_t width) const {
        const tinygltf::Accessor& accessor = gltf.accessors.at(accessorIndex);
        const tinygltf::BufferView& view = gltf.bufferViews.at(accessor.bufferView);
        const std::vector<unsigned char>& data = gltf.buffers.at(view.buffer).data;
        std::size_t parts = std::size_t(tinygltf::GetNumComponentsInType(std::uint32_t(accessor.type)));
        std::size_t size =
            std::size_t(tinygltf::GetComponentSizeInBytes(std::uint32_t(accessor.componentType)));
        // The distance between entries: the view's own where it states one, otherwise the size of
        // a packed entry.
        int stride = accessor.ByteStride(view);
        if (stride <= 0) throw std::runtime_error("a list has no clear layout");
        std::size_t start = view.byteOffset + accessor.byteOffset;
        // The last entry needs no padding behind it: three entries of 12 bytes at a stride of 16
        // take 44 bytes, not 48. An empty list is left out because count - 1 would wrap around.
        if (accessor.count > 0 &&
            start + (accessor.count - 1) * std::size_t(stride) + parts * size > data.size())
            throw std::runtime_error("a list is longer than the file");
        // Parts that the file lacks stay 1, so a colour of three parts read with a width of 4
        // becomes opaque. Parts beyond the width are dropped.
        std::vector<float> numbers(accessor.count * width, 1);
        for (std::size_t i = 0; i < accessor.count; i++) {
            const unsigned char* entry = data.data() + start + i * std::size_t(stride);
            for (std::size_t k = 0; k < std::min(parts, width); k++)
                numbers[i * width + k] =
                    Number(entry + k * size, accessor.componentType, accessor.normalized);
        }
        return numbers;
    }
    static float Number(const unsigned char* place, int type, bool isShare) {
        // The first argument only tells the type. The bytes are copied because an entry need not
        // be aligned for it. Normalized numbers become shares of the largest value, and the limit
        // catches the one signed value below -1: -128 / 127.
        auto as = [place, isShare](auto value, float most) {
            std::memcpy(&value, place, sizeof value);
            return isShare ? std::max(float(value) / most, -1.0f) : float(value);
        };
        switch (type) {
        case TINYGLTF_COMPONENT_TYPE_FLOAT: {
            float value;
            std::memcpy(&value, place, sizeof value);
            return value;
        }
        case TINYGLTF_COMPONENT_TYPE_BYTE: return as(std::int8_t(), 127);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return as(std::uint8_t(), 255);
        case TINYGLTF_COMPONENT_TYPE_SHORT: return as(std::int16_t(), 32767);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: return as(std::uint16_t(), 65535);
        default: throw std::runtime_error("numbers of an unknown kind");
        }
    }
    std::vector<std::uint32_t> Indices(int accessorIndex) const {
        const tinygltf::Accessor& accessor = gltf.accessors.at(accessorIndex);
        // Floats hold whole numbers exactly up to 16777216, so indices of 8 and 16 bits can take
        // the common way.
        if (accessor.componentType != TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT) {
            std::vector<float> numbers = Numbers(accessorIndex, 1);
            return {numbers.begin(), numbers.end()};
        }
        // Too large for exact floats.
        const tinygltf::BufferView& view = gltf.bufferViews.at(accessor.bufferView);
        const std::vector<unsigned char>& data = gltf.buffers.at(view.buffer).data;
        // Indices are taken as packed, four bytes each, so no stride is asked for.
        std::size_t start = view.byteOffset + accessor.byteOffset;
        if (start + accessor.count * 4 > data.size())
            throw std::runtime_error("a list is longer than the file");
        std::vector<std::uint32_t> indices(accessor.count);
        std::memcpy(indices.data(), data.data() + start, accessor.count * 4);
        return indices;
    }
    // A missing key and a value that is not a string both give an empty text.
    static std::string Text(const tinygltf::Value& extras, const char* key) {
        return extras.Has(key) && extras.Get(key).IsString() ? extras.Get(key).Get<std::string>() : "";
    }

    void AddMaterial(const tinygltf::Material& from) {
        const std::vector<double>& color = from.pbrMetallicRoughness.baseColorFactor;
        ModelMaterial material;
        material.name = from.name;
        material.shader = Text(from.extras, modelextras::Shader);
        material.picture = Text(from.extras, modelextras::Picture);
        // Without four parts the material keeps its default colour.
        if (color.size() == 4)
            material.color = {float(color[0]), float(color[1]), float(color[2]), float(color[3])};
        model->materials.push_back(material);
    }

    // What the primitives of a mesh share.
    struct Vertices {
        std::vector<Vector3> positions;
        std::vector<Vector3> normals;
        std::vector<Color> colors;
        std::vector<Vector2> coordinates;
        std::vector<BoneWeights> weights;
        // The lists above get an entry for every vertex, even where a primitive has no such data.
        // These flags tell whether any primitive really had it, and so whether the mesh receives
        // the list.
        bool hasCoordinates = false;
        bool hasWeights = false;
    };

    // Its primitives become submeshes over one list of positions.
    void AddMesh(const tinygltf::Mesh& from) {
        Vertices vertices;
        std::vector<std::vector<std::uint32_t>> submeshes;
        std::vector<int> materials;
        for (const tinygltf::Primitive& part : from.primitives) {
            // A mode of -1 means that none was given, for which glTF prescribes triangles. Points,
            // lines, strips and fans are skipped before anything is added, so submeshes and
            // materials stay in step.
            if (part.mode != TINYGLTF_MODE_TRIANGLES && part.mode != -1) continue;
            // Each primitive counts its vertices from 0. After one with 24 vertices, index 0 of
            // the next has to become 24.
            auto first = std::uint32_t(vertices.positions.size());
            AddVertices(part, vertices);
            submeshes.push_back(Corners(part, first, std::uint32_t(vertices.positions.size())));
            materials.push_back(Checked(part.material, gltf.materials.size(), "material"));
        }
        auto mesh = Make<Mesh>();
        mesh->name = from.name;
        mesh->SetPositions(vertices.positions);
        mesh->SetNormals(vertices.normals);
        mesh->SetColors(std::span<const Color>(vertices.colors));
        if (vertices.hasCoordinates) mesh->SetTextureCoordinates(vertices.coordinates);
        if (vertices.hasWeights) mesh->SetWeights(vertices.weights);
        mesh->SetSubmeshCount(int(submeshes.size()));
        for (std::size_t i = 0; i < submeshes.size(); i++) mesh->SetTriangles(submeshes[i], int(i));
        model->meshes.push_back(mesh);
        // Runs parallel to the meshes, with one material index for each submesh and -1 where the
        // primitive names none.
        model->meshMaterials.push_back(materials);
    }

    void AddVertices(const tinygltf::Primitive& part, Vertices& all) const {
        // A missing attribute gives an empty list. The resizing below then fills it up to the
        // number of positions, so that the loop can read every list by the same index: colours
        // with white, the others with zeros.
        auto numbers = [&](const char* attribute, std::size_t width) {
            auto found = part.attributes.find(attribute);
            return found == part.attributes.end() ? std::vector<float>() : Numbers(found->second, width);
        };
        std::vector<float> positions = numbers("POSITION", 3);
        std::size_t count = positions.size() / 3;
        std::vector<float> normals = numbers("NORMAL", 3);
        normals.resize(count * 3);
        std::vector<float> colors = numbers("COLOR_0", 4);
        colors.resize(count * 4, 1);
        std::vector<float> coordinates = numbers("TEXCOORD_0", 2);
        // Asked before resizing, after which a missing list could no longer be told from a real
        // one. The same goes for the weights below.
        all.hasCoordinates |= !coordinates.empty();
        coordinates.resize(count * 2);
        std::vector<float> bones = numbers("JOINTS_0", 4);
        std::vector<float> weights = numbers("WEIGHTS_0", 4);
        all.hasWeights |= !bones.empty() && !weights.empty();
        bones.resize(count * 4);
        weights.resize(count * 4);
        for (std::size_t i = 0; i < count; i++) {
            const float* p = &positions[i * 3];
            const float* n = &normals[i * 3];
            const float* c = &colors[i * 4];
            all.positions.push_back({-p[0], p[1], p[2]});
            all.normals.push_back({-n[0], n[1], n[2]});
            all.colors.emplace_back(c[0], c[1], c[2], c[3]);
            // Their origin is the picture's upper left.
            all.coordinates.push_back({coordinates[i * 2], 1 - coordinates[i * 2 + 1]});
            BoneWeights& weight = all.weights.emplace_back();
            for (std::size_t k = 0; k < 4; k++) {
                // These count within the joints of the skin, the order in which AddBones lists the
                // model's bones.
                weight.bones[k] = std::uint8_t(bones[i * 4 + k]);
                weight.weights[k] = weights[i * 4 + k];
            }
        }
    }

    // Of the triangles, which turn the other way here. Without a list each vertex is a corner.
    std::vector<std::uint32_t> Corners(const tinygltf::Primitive& part, std::uint32_t first,
                                       std::uint32_t end) const {
        std::vector<std::uint32_t> corners;
        if (part.indices >= 0) {
            corners = Indices(part.indices);
            for (std::uint32_t& corner : corners) corner += first;
        } else {
            corners.resize(end - first);
            std::iota(corners.begin(), corners.end(), first);
        }
        // Mirroring turns each triangle's front to the back, and swapping two corners turns it
        // round again: 0, 1, 2 becomes 0, 2, 1.
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) std::swap(corners[i + 1], corners[i + 2]);
        return corners;
    }

    // Parents first. Several roots get one above them.
    void AddNodes() {
        if (gltf.scenes.empty()) return;
        // The default scene is -1 where the file names none; the first one is taken then.
        const std::vector<int>& roots = gltf.scenes.at(std::max(gltf.defaultScene, 0)).nodes;
        int above = -1;
        // This also covers a scene without roots, so place 0 is always the model's only root.
        if (roots.size() != 1) {
            model->nodes.emplace_back().name = "Model";
            above = 0;
        }
        // Marks every node as not yet placed, which both AddNode and PlaceOf rely on.
        places.assign(gltf.nodes.size(), -1);
        for (int root : roots) AddNode(root, above);
    }

    void AddNode(int index, int parent) {
        const tinygltf::Node& from = gltf.nodes.at(index);
        // Also ends the recursion where a node is its own descendant.
        if (places[index] >= 0) throw std::runtime_error("a node stands in two places");
        // The place is the index that the push below will give, so nothing else may be added to
        // the model's nodes before it. The children come after that push and therefore have higher
        // indices than their parent.
        int place = places[index] = int(model->nodes.size());
        ModelNode node;
        node.name = from.name;
        node.parent = parent;
        if (from.matrix.size() == 16) {
            Matrix4 matrix;
            // The file lists the matrix column by column: number 12 goes to row 0, column 3, which
            // is the shift along x.
            for (int i = 0; i < 16; i++) matrix(i % 4, i / 4) = float(from.matrix[i]);
            node.position = Mirrored(matrix.Position());
            node.rotation = Mirrored(matrix.Rotation());
            node.scale = matrix.Scale();
        }
        // These lists are empty where the file leaves them out, and then the default or the part
        // taken from the matrix stays.
        if (const auto& t = from.translation; t.size() == 3)
            node.position = Mirrored(Vector3{float(t[0]), float(t[1]), float(t[2])});
        if (const auto& r = from.rotation; r.size() == 4)
            node.rotation = Mirrored(Quaternion{float(r[0]), float(r[1]), float(r[2]), float(r[3])});
        if (const auto& s = from.scale; s.size() == 3) node.scale = {float(s[0]), float(s[1]), float(s[2])};
        node.mesh = Checked(from.mesh, gltf.meshes.size(), "mesh");
        node.isSkinned = from.skin >= 0;
        if (from.camera >= 0) {
            const tinygltf::PerspectiveCamera& camera = gltf.cameras.at(from.camera).perspective;
            node.camera = {ToDegrees(float(camera.yfov)), float(camera.znear), float(camera.zfar)};
            // A glTF camera looks along its negative z. Half a turn about y, applied in the node's
            // own space, makes it look along positive z.
            node.rotation = node.rotation * Quaternion{0, 1, 0, 0};
        }
        ReadExtras(from.extras, node);
        model->nodes.push_back(std::move(node));
        for (int child : from.children) AddNode(child, place);
    }

    static void ReadExtras(const tinygltf::Value& extras, ModelNode& node) {
        if (!extras.IsObject()) return;
        node.layer = Text(extras, modelextras::Layer);
        node.tag = Text(extras, modelextras::Tag);
        node.walk = Text(extras, modelextras::Walk);
        // Without this key the node keeps its default.
        if (extras.Has(modelextras::Active)) node.isActive = extras.Get(modelextras::Active).Get<bool>();
        if (extras.Has(modelextras::Levels)) {
            const tinygltf::Value& levels = extras.Get(modelextras::Levels);
            for (std::size_t i = 0; i < levels.ArrayLen(); i++)
                node.levels.push_back(float(levels.Get(int(i)).GetNumberAsDouble()));
        }
        // What a node without components may also have must be read above this line.
        if (!extras.Has(modelextras::Components)) return;
        const tinygltf::Value& components = extras.Get(modelextras::Components);
        for (const std::string& name : components.Keys()) {
            auto& fields =
                node.components.emplace_back(name, std::vector<std::pair<std::string, std::string>>());
            const tinygltf::Value& values = components.Get(name);
            // Values are passed on as text, so a field that is not a string arrives empty.
            for (const std::string& field : values.Keys())
                fields.second.emplace_back(field, Text(values, field.c_str()));
        }
    }

    void AddBones(const tinygltf::Skin& skin) {
        std::vector<Matrix4> poses;
        if (skin.inverseBindMatrices >= 0) {
            std::vector<float> numbers = Numbers(skin.inverseBindMatrices, 16);
            Matrix4 flip = Matrix4::Scale({-1, 1, 1});
            for (std::size_t i = 0; i + 15 < numbers.size(); i += 16) {
                Matrix4 matrix;
                for (int k = 0; k < 16; k++) matrix(k % 4, k / 4) = numbers[i + std::size_t(k)];
                // Undoes the mirroring, applies the file's matrix and mirrors again, so that the
                // pose fits the mirrored vertices. A shift of 2 along x becomes one of -2.
                poses.push_back(flip * matrix * flip);
            }
        }
        // Gives each joint exactly one pose: a default matrix where the file has none, while
        // surplus ones are cut off.
        poses.resize(skin.joints.size());
        for (int joint : skin.joints) model->bones.push_back(PlaceOf(joint));
        for (const Ref<Mesh>& mesh : model->meshes) {
            // Only skinned meshes have weights; the rest need no bind poses.
            if (!mesh->Weights().empty()) mesh->SetBindPoses(poses);
        }
    }

    void AddClip(const tinygltf::Animation& from) {
        ModelClip clip;
        clip.name = from.name;
        clip.loops = from.extras.Has(modelextras::Loop) && from.extras.Get(modelextras::Loop).Get<bool>();
        for (const tinygltf::AnimationChannel& channel : from.channels) {
            // Channels without a target node and those for morph targets have no track here.
            if (channel.target_node < 0 || channel.target_path == "weights") continue;
            const tinygltf::AnimationSampler& sampler = from.samplers.at(channel.sampler);
            ModelTrack track;
            track.node = PlaceOf(channel.target_node);
            track.isStepped = sampler.interpolation == "STEP";
            track.times = Numbers(sampler.input, 1);
            bool isTurn = channel.target_path == "rotation";
            bool isMove = channel.target_path == "translation";
            // With the weights skipped above, scale is the path that remains.
            track.what = isTurn   ? ModelTrack::What::Rotation
                         : isMove ? ModelTrack::What::Position
                                  : ModelTrack::What::Scale;
            std::vector<float> list = Numbers(sampler.output, isTurn ? 4 : 3);
            for (std::size_t i = 0; i < track.times.size(); i++) {
                if (isTurn) {
                    // Asking for the last number of the entry makes a list that is too short throw
                    // before anything is read: for i = 2 it checks 11 and then points at 8.
                    const float* q = &list.at(i * 4 + 3) - 3;
                    // The same change of signs as in Mirrored, to match the nodes' own rotations.
                    track.values.push_back({q[0], -q[1], -q[2], q[3]});
                } else {
                    const float* v = &list.at(i * 3 + 2) - 2;
                    // Positions are mirrored, but a scale has no direction and keeps its sign. The
                    // fourth number only fills the place that rotations need.
                    track.values.push_back({isMove ? -v[0] : v[0], v[1], v[2], 0});
                }
            }
            clip.tracks.push_back(std::move(track));
        }
        model->clips.push_back(std::move(clip));
    }

    const tinygltf::Model& gltf;
    std::shared_ptr<ModelFile> model;
    std::vector<int> places; // among the model's nodes, of each node of the file
};

} // namespace

std::shared_ptr<ModelFile> GltfReader::Read(const std::filesystem::path& file) {
    tinygltf::TinyGLTF reader;
    // Must be set before loading, which calls it for the pictures it meets.
    reader.SetImageLoader(IgnorePicture, nullptr);
    tinygltf::Model gltf;
    std::string error, warning;
    // Only this exact ending selects the binary form; any other file is read as JSON text.
    bool isBinary = file.extension() == ".glb";
    bool isRead = isBinary ? reader.LoadBinaryFromFile(&gltf, &error, &warning, file.string())
                           : reader.LoadASCIIFromFile(&gltf, &error, &warning, file.string());
    if (!isRead) throw std::runtime_error(file.string() + ": " + error);
    // The model keeps nothing of the parsed file, which may go when this returns.
    std::shared_ptr<ModelFile> model = Converter(gltf).Convert();
    model->name = file.stem().string();
    return model;
}

} // namespace engine
