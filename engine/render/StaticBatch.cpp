/*
 * Combines the meshes of the renderers below an object into one, leaving out those used often
 * enough to be drawn as instances.
 */
#include "engine/render/StaticBatch.h"

#include "engine/render/MeshRenderer.h"

namespace engine {
namespace {

// From so many on, equal meshes share a draw call anyway.
constexpr int enoughForInstances = 4;

} // namespace

void JoinStatic(SceneObject& root) {
    std::unordered_map<std::uint32_t, int> uses;
    std::vector<Handle<MeshRenderer>> renderers = root.GetAllBelow<MeshRenderer>(true);
    for (const Handle<MeshRenderer>& renderer : renderers) {
        if (Ref<Mesh> mesh = renderer->Mesh()) uses[mesh.Identity().slot]++;
    }
    std::erase_if(renderers, [&](const Handle<MeshRenderer>& renderer) {
        // A mesh used three times is joined; one used four times is not.
        Ref<Mesh> mesh = renderer->Mesh();
        return !mesh || uses[mesh.Identity().slot] >= enoughForInstances;
    });
    if (renderers.size() < 2) return;

    std::vector<Mesh::Part> parts;
    for (const Handle<MeshRenderer>& renderer : renderers)
        parts.push_back({renderer->Mesh(), renderer->Transform().World()});
    Ref<Mesh> joined = Mesh::Combine(parts, false);
    joined->name = root.Name() + " (joined)";
    // Parts and renderers share one order, so this counts where each one's submeshes begin: with
    // 2, 1 and 3 submeshes, at 0, 2 and 3.
    int first = 0;
    for (const Handle<MeshRenderer>& renderer : renderers) {
        renderer->Join(joined, first);
        first += renderer->Mesh()->SubmeshCount();
    }
}

} // namespace engine
