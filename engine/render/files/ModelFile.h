#pragma once

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

#include <filesystem>

namespace engine {

// A part of a model and its place below another one.
struct ModelNode {
    std::string name;
    int parent = -1; // an earlier one
    Vector3 position;
    Quaternion rotation;
    Vector3 scale = {1, 1, 1};
    int mesh = -1;
    bool isSkinned = false;
    std::optional<Vector3> camera; // vertical degrees, near and far

    // From the extras, see ModelExtras.h.
    std::string layer;
    std::string tag;
    std::string walk;
    bool isActive = true;
    std::vector<float> levels;
    std::vector<std::pair<std::string, std::vector<std::pair<std::string, std::string>>>> components;
};

struct ModelMaterial {
    std::string name;
    std::string shader;
    std::string picture;
    Color color;
};

// How one node moves in a clip.
struct ModelTrack {
    enum class What { Position, Rotation, Scale };
    int node = 0;
    What what = What::Position;
    std::vector<float> times;    // seconds
    std::vector<Vector4> values; // three or four numbers
    bool isStepped = false;
};

struct ModelClip {
    std::string name;
    bool loops = false;
    std::vector<ModelTrack> tracks;
};

// What a glTF file holds, in this engine's space.
class ModelFile {
public:
    // Read once and shared while somebody uses it; any thread may ask. Throws when the file is broken.
    static std::shared_ptr<const ModelFile> Read(const std::filesystem::path& file);

    static void LetGoOfRecent(); // the last few that were read stay until then
    // Rooms above prepare what they make of a model, on the thread that read it.
    static bool WhenRead(std::function<void(const ModelFile&)> work);

    Ref<Mesh> FindMesh(std::string_view name) const; // none when there is no such mesh
    std::string PathOf(int node) const;              // below the root

    std::string name;
    std::vector<ModelNode> nodes; // the root first
    std::vector<Ref<Mesh>> meshes;
    std::vector<std::vector<int>> meshMaterials; // of each mesh, one for each submesh
    std::vector<ModelMaterial> materials;
    std::vector<int> bones; // nodes
    std::vector<ModelClip> clips;
};

} // namespace engine
