/*
 * Makes collision meshes on demand and remembers them by the identity and version of their mesh.
 * Of looks an entry up, builds it when it is missing and stores it. Prepare and the callback for
 * model files call Of early, so that later callers find the work done. One lock guards the map,
 * and it is not held while a mesh is built.
 */
#include "engine/physics/world/CollisionMeshes.h"

#include "engine/base/InParallel.h"
#include "engine/render/files/ModelFile.h"

namespace engine {

namespace {

struct Entry {
    std::uint32_t version = 0;
    std::shared_ptr<const CollisionMesh> made;
};

std::mutex lock; // of the entries

std::unordered_map<Identity, Entry>& Entries() {
    // Left undestroyed on purpose, so that threads still running at exit find the map intact.
    static auto& entries = *new std::unordered_map<Identity, Entry>;
    return entries;
}

// None when it is still to be made.
std::optional<std::shared_ptr<const CollisionMesh>> Known(const Mesh& mesh) {
    std::lock_guard guard(lock);
    auto found = Entries().find(mesh.Identity());
    // A changed version counts as missing, which leads to a rebuild. A stored null is an answer
    // too: the mesh has no triangles.
    if (found == Entries().end() || found->second.version != mesh.Version()) return std::nullopt;
    return found->second.made;
}

void PrepareModel(const ModelFile& model) {
    for (const ModelNode& node : model.nodes) {
        bool collides =
            std::ranges::any_of(node.components, [](const auto& c) { return c.first == "MeshCollider"; });
        if (collides && node.mesh >= 0) CollisionMeshes::Of(model.meshes[std::size_t(node.mesh)]);
    }
}

[[maybe_unused]] const bool isPrepared = ModelFile::WhenRead(PrepareModel);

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
    if (!mesh) return nullptr;
    if (auto known = Known(*mesh)) return *known;
    // If two threads build the same mesh, the later entry replaces the earlier, and shared
    // ownership keeps both results usable.
    std::shared_ptr<const CollisionMesh> made = Build(*mesh);
    std::lock_guard guard(lock);
    // Entries of dead meshes go only here, when another one is added.
    std::erase_if(Entries(), [](const auto& entry) { return !entry.first.Lives(); });
    Entries()[mesh.Identity()] = {mesh->Version(), made};
    return made;
}

void CollisionMeshes::Prepare(std::span<const Ref<Mesh>> meshes) {
    std::vector<Ref<Mesh>> missing;
    for (const Ref<Mesh>& mesh : meshes) {
        if (mesh && !Known(*mesh) && std::ranges::count(missing, mesh) == 0) missing.push_back(mesh);
    }
    // A single missing mesh gains nothing from threads and is left to the first call of Of.
    if (missing.size() > 1) InParallel(missing.size(), [&](std::size_t i) { Of(missing[i]); });
}

} // namespace engine
