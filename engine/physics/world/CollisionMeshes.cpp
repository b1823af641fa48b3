#include "engine/physics/world/CollisionMeshes.h"

#include "engine/render/files/ModelFile.h"

namespace engine {

namespace {

struct Entry {
    std::uint32_t version = 0;
    std::shared_ptr<const CollisionMesh> made;
};

void Prepare(const ModelFile& model) {
    for (const ModelNode& node : model.nodes) {
        bool collides =
            std::ranges::any_of(node.components, [](const auto& c) { return c.first == "MeshCollider"; });
        if (collides && node.mesh >= 0) CollisionMeshes::Of(model.meshes[std::size_t(node.mesh)]);
    }
}

[[maybe_unused]] const bool isPrepared = ModelFile::WhenRead(Prepare);

std::shared_ptr<const CollisionMesh> Build(const Mesh& mesh) {
    std::vector<std::uint32_t> indices;
    for (int i = 0; i < mesh.SubmeshCount(); ++i) {
        auto part = mesh.Triangles(i);
        indices.insert(indices.end(), part.begin(), part.end());
    }
    if (indices.empty()) return nullptr;
    auto positions = mesh.Positions();
    return std::make_shared<CollisionMesh>(std::vector(positions.begin(), positions.end()),
                                           std::move(indices));
}

} // namespace

std::shared_ptr<const CollisionMesh> CollisionMeshes::Of(const Ref<Mesh>& mesh) {
    static std::mutex lock;
    static auto& entries = *new std::unordered_map<Identity, Entry>;
    if (!mesh) return nullptr;
    {
        std::lock_guard guard(lock);
        auto found = entries.find(mesh.Identity());
        if (found != entries.end() && found->second.version == mesh->Version()) return found->second.made;
    }
    std::shared_ptr<const CollisionMesh> made = Build(*mesh);
    std::lock_guard guard(lock);
    std::erase_if(entries, [](const auto& entry) { return !entry.first.Lives(); });
    entries[mesh.Identity()] = {mesh->Version(), made};
    return made;
}

} // namespace engine
