/*
 * Writes the small templates of a town: named places, signs with their trigger volumes, and the
 * net of walking points, together with the scene that holds the walkable mesh. Each writer builds
 * a tree of nodes in memory and hands it to the output when it is complete. The signs take their
 * sizes from the way they stand on; the walking points refer to each other by number.
 */
#include "tools/town/ground/Markings.h"
#include "tools/town/layout/Signage.h"
#include "tools/town/layout/Walks.h"
#include "tools/town/writing/Parts.h"

namespace town {

using namespace engine;

namespace {

// The template has its two volumes for one lane; here they are laid over all lanes of the way.
void AddSign(XmlNode& parent, const std::string& kind, const Way& way, const Pose& post) {
    constexpr float before = 12, beyond = 1, height = 3; // metres
    // With a half width of 3.5 m the volumes are 3.5 m wide on a two-way street and 7 m on a
    // one-way street.
    float width = (way.Kind().isOneWay ? 2 : 1) * way.HalfWidth();
    XmlNode& sign = AddUse(parent, "Town/Props/" + kind, way.Name(), post);
    auto lay = [&](const char* volume, float middle, float length) {
        Add(Add(sign, "at", {{"path", volume}}), "BoxCollider",
            {{"centre", Written(Vector3{-postFromKerb - width / 2, height / 2 - 0.5f, middle})},
             {"size", Written(Vector3{width, height, length})}});
    };
    // The middle is (1 - 12) / 2 = -5.5 and the length 13, so the volume runs from 12 m before the
    // post to 1 m beyond it. In height it reaches from -0.5 to 2.5 m, half a metre below the
    // post's foot.
    lay("StartLine", (beyond - before) / 2, before + beyond);
    lay("EndLine", 0.2f, 0.4f);
}

void AddDoubleLines(XmlNode& parent, const Town& town, const Way& way) {
    for (auto [from, to] : DoubleLinesOf(town, way)) {
        std::vector<float> stations = way.line.Stations(from, to, way.line.Length());
        // One straight box for each pair of neighbouring stations, so that the trigger follows a
        // bend. Stations 10 and 14 give a box 4 m long with its middle at 12.
        for (size_t i = 1; i < stations.size(); i++) {
            Pose middle = way.line.At((stations[i - 1] + stations[i]) / 2);
            AddTrigger(parent, "DoubleLine", "DoubleLine", middle, {0.3f, 2, stations[i] - stations[i - 1]});
        }
    }
}

void AddWalkPoint(XmlNode& parent, const Ground& ground, const WalkPoint& point, int id) {
    XmlNode& object = Add(parent, "object",
                          {{"name", std::to_string(id)},
                           {"layer", "Walkway"},
                           {"position", Written(ground.On(point.pose.at))}});
    Add(object, "SphereCollider", {{"isTrigger", "true"}, {"radius", "1"}});
    XmlNode& component = Add(object, "NavMeshPoint", {{"id", std::to_string(id)}, {"spawnFrequency", "10"}});
    component.SetAttribute("isSpawnPoint", "true");
    if (point.stay > 0) component.SetAttribute("stay", Written(point.stay));
    if (point.isAtDoor) component.SetAttribute("isEndPoint", "true");
    std::vector<std::string> neighbours;
    // Neighbours are paths to sibling objects, so each object's name must be its id and all points
    // must share one parent.
    for (int next : point.neighbours) neighbours.push_back("../" + std::to_string(next));
    AddItems(component, "cachedNeighbours", neighbours);
}

} // namespace

void WritePlaces(const Town& town, const Output& output) {
    XmlNode root = NewObject("Places");
    Add(root, "Lotmark.Places");
    for (const Spot& spot : town.spots) AddObject(root, spot.name, spot.pose);
    output.WriteTemplate("Places", std::move(root));
}

void WriteSigns(const Town& town, const Output& output) {
    XmlNode root = NewObject("Signs");
    for (const Way& way : town.streets.ways) {
        if (std::optional<Pose> post = StopSignOf(town, way)) AddSign(root, "StopSign", way, *post);
        if (std::optional<Pose> post = NoEntrySignOf(town, way)) AddSign(root, "NoEntrySign", way, *post);
        AddDoubleLines(root, town, way);
    }
    output.WriteTemplate("Signs", std::move(root));
}

void WriteWalks(const Town& town, const Ground& ground, const Output& output) {
    XmlNode root = NewObject("Walks");
    std::vector<std::string> names;
    for (const WalkPoint& point : LayOutWalks(town.streets, town.sites)) {
        // The id is the point's place in the list, counted from 0, and the name added next is that
        // same number. Skipping or reordering points here would make the neighbours' numbers point
        // to the wrong objects.
        AddWalkPoint(root, ground, point, int(names.size()));
        names.push_back(std::to_string(names.size()));
    }
    AddItems(Add(root, "NavMeshPointsContainer"), "points", names);
    output.WriteTemplate("Walks", std::move(root));

    XmlNode walkable = NewObject("Walkable");
    // The path joins the mesh file and the mesh name "Strips" written below; change them together.
    Add(walkable, "MeshHolder", {{"mesh", output.PathOf("Meshes/Walkable/Strips")}});
    Add(walkable, "NavigationSurface");
    output.WriteMeshes("Meshes/Walkable", {{"Strips", ground.Drape(town.areas.walkable)}});
    output.WriteScene("Walkable", std::move(walkable));
}

} // namespace town
