#include "tools/content/ShadeBaker.h"

#include "tools/content/RayScene.h"

namespace content {
namespace {

constexpr int rayCount = 48;
constexpr float strength = 0.8f;
constexpr float hidden = -1;

// Directions about the z axis, denser towards it, evenly spread.
std::vector<Vector3> MakeDirections() {
    std::vector<Vector3> directions;
    for (int i = 0; i < rayCount; i++) {
        float part = (static_cast<float>(i) + 0.5f) / rayCount;
        float angle = static_cast<float>(i) * 2.39996323f;
        float radius = std::sqrt(part);
        directions.push_back({radius * engine::Cos(angle), radius * engine::Sin(angle), std::sqrt(1 - part)});
    }
    return directions;
}

// A corner that sticks in another shape would darken the whole face: it takes the mean of the others.
void ShadeHiddenCorners(std::vector<float>& shades) {
    float sum = 0;
    float count = 0;
    for (float shade : shades) {
        if (shade == hidden) continue;
        sum += shade;
        count++;
    }
    std::ranges::replace(shades, hidden, count > 0 ? sum / count : 1);
}

void Bake(Facets& facets, const Matrix4& world, const RayScene& scene, float reach, bool onGround) {
    static const std::vector<Vector3> directions = MakeDirections();
    for (Facet& facet : facets) {
        Vector3 centre;
        for (const Vector3& point : facet.points) centre += point / static_cast<float>(facet.points.size());
        Vector3 normal = world.Direction(facet.Normal()).Normalized();
        Quaternion frame =
            Quaternion::LookRotation(normal, std::abs(normal.y) > 0.9f ? Vector3::Right() : Vector3::Up());
        facet.shades.clear();
        for (const Vector3& point : facet.points) {
            // A little inside the face, or the neighbouring faces would cover half of what the corner sees.
            Vector3 inwards = centre - point;
            float step = std::min(0.3f, 0.03f * reach / std::max(inwards.Length(), 1e-3f));
            Vector3 origin = world.Point(point + inwards * step) + normal * (0.01f * reach);
            float covered = 0;
            int insideCount = 0;
            for (const Vector3& direction : directions) {
                Vector3 ray = frame * direction;
                // Faces are not quite flat: what is very close may be the face itself.
                RayHit hit = scene.Cast(origin + ray * (0.04f * reach), ray, reach);
                float distance = hit.distance;
                insideCount += hit.triangle >= 0 && Dot(scene.Triangle(hit.triangle).normal, ray) > 0;
                if (onGround && ray.y < 0) distance = std::min(distance, std::max(origin.y, 0.0f) / -ray.y);
                float nearness = 1 - distance / reach;
                covered += nearness * (2 - nearness) / rayCount;
            }
            facet.shades.push_back(insideCount > rayCount / 3 ? hidden : 1 - strength * covered);
        }
        ShadeHiddenCorners(facet.shades);
    }
}

} // namespace

void BakeShades(Model& model) {
    auto blocksLight = [&](const Facet& facet) { return !model.IsClear(facet); };
    // Levels of detail stand in the same place, but never together.
    std::map<int, RayScene> levels;
    auto sceneOf = [&](int node) -> const RayScene& {
        auto [entry, isNew] = levels.try_emplace(std::max(model.LevelOf(node), 0));
        auto& [level, scene] = *entry;
        if (!isNew) return scene;
        for (int i = 0; i < std::ssize(model.nodes); i++) {
            int mesh = model.nodes[i].mesh;
            if (mesh >= 0 && (model.LevelOf(i) < 0 || model.LevelOf(i) == level))
                scene.Add(model.meshes[mesh].facets, model.WorldOf(i), blocksLight);
        }
        scene.Build();
        return scene;
    };
    std::vector<bool> isDone(model.meshes.size());
    for (size_t i = 0; i < model.nodes.size(); i++) {
        int mesh = model.nodes[i].mesh;
        if (mesh < 0 || isDone[mesh]) continue;
        isDone[mesh] = true;
        // The large faces of a coarse level have corners only, and would turn dark all over.
        int node = static_cast<int>(i);
        bool isCoarse = model.LevelOf(node) > 0;
        Bake(model.meshes[mesh].facets, model.WorldOf(node), sceneOf(node),
             model.shadeReach * (isCoarse ? 0.1f : 1), model.onGround && !isCoarse);
    }
    for (size_t mesh = 0; mesh < model.meshes.size(); mesh++) {
        if (isDone[mesh]) continue;
        RayScene alone;
        Facets& facets = model.meshes[mesh].facets;
        alone.Add(facets, {}, blocksLight);
        alone.Build();
        Bake(facets, {}, alone, model.shadeReach, false);
    }
}

} // namespace content
