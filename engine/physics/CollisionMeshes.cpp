/*
 * Shares one CollisionMesh among all who ask for the same mesh at the same version. The table
 * holds weak pointers, so a mesh lives only as long as its users and is built anew after that or
 * when the version changes.
 */
#include "engine/physics/CollisionMeshes.h"

namespace engine {

namespace {

struct Entry {
    std::uint32_t version = 0;
    std::weak_ptr<const CollisionMesh> made;
};

std::shared_ptr<const CollisionMesh> Build(const Mesh& mesh) {
    std::vector<std::uint32_t> indices;
    for (int i = 0; i < mesh.SubmeshCount(); ++i) {
        auto part = mesh.Triangles(i);
        indices.insert(indices.end(), part.begin(), part.end());
    }
    // Without triangles there is nothing to build, and CollisionMesh would throw.
    if (indices.empty()) return nullptr;
    auto positions = mesh.Positions();
    return std::make_shared<CollisionMesh>(std::vector(positions.begin(), positions.end()),
                                           std::move(indices));
}

} // namespace

std::shared_ptr<const CollisionMesh> CollisionMeshes::Of(const Ref<Mesh>& mesh) {
    static std::mutex lock;
    // Never destroyed, so it can still be used while the program ends.
    static auto& entries = *new std::unordered_map<Identity, Entry>;
    if (!mesh) return nullptr;
    {
        std::lock_guard guard(lock);
        auto found = entries.find(mesh.Identity());
        if (found != entries.end() && found->second.version == mesh->Version()) {
            if (auto made = found->second.made.lock()) return made;
        }
    }
    // Built outside the lock so that others need not wait. Two threads may build the same mesh at
    // once; both results work, and the later one stays in the table.
    std::shared_ptr<const CollisionMesh> made = Build(*mesh);
    std::lock_guard guard(lock);
    std::erase_if(entries, [](const auto& entry) { return entry.second.made.expired(); });
    entries[mesh.Identity()] = {mesh->Version(), made};
    return made;
}

} // namespace engine
