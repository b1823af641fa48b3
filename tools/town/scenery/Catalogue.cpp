/*
 * Finds the model behind a name and measures what the placing of things needs to know of it. A
 * name becomes a template path, the path is followed through the templates it uses to a model, and
 * the model's facets are sorted by level of detail. The finest ones give the outlines at walking
 * and at bus height. Results are kept by name, so each name is measured once.
 */
#include "tools/town/scenery/Catalogue.h"

#include "engine/base/Text.h"
#include "tools/content/ModelReader.h"

namespace town {

using namespace engine;

namespace {

// The smallest outline without dents round some points.
Outline HullOf(Outline points) {
    std::ranges::sort(points, {}, [](const Vector2& point) { return std::pair(point.x, point.y); });
    Outline hull;
    // One pass over the sorted points builds one half of the outline, the reversed pass the other.
    // The last point of each half is dropped because the other half starts with it. Points on a
    // straight edge go too, as their turn is below the threshold. There must be at least one
    // point.
    for (int half = 0; half < 2; half++) {
        size_t start = hull.size();
        for (const Vector2& point : points) {
            while (hull.size() >= start + 2 &&
                   Turning(hull.back() - hull[hull.size() - 2], point - hull.back()) < 1e-4f)
                hull.pop_back();
            hull.push_back(point);
        }
        hull.pop_back();
        std::ranges::reverse(points);
    }
    return hull;
}

// One outline for each part that stands by itself below a height. What merely lies on the ground does not
// count.
std::vector<Outline> OutlinesBelow(const content::Facets& facets, float height) {
    constexpr float flat = 0.16f, apart = 0.3f, thinnest = 0.002f; // metres
    std::vector<Outline> parts;
    for (const content::Facet& facet : facets) {
        // Judged by the highest point: a facet that lies wholly below 0.16 m is skipped, one that
        // rises from the ground past that counts with its low points as well.
        if (std::ranges::max(facet.points, {}, &Vector3::y).y < flat) continue;
        Outline part;
        for (const Vector3& point : facet.points) {
            if (point.y >= height) continue;
            // Seen from above an upright wall is only a line, so each point becomes a tiny square
            // to give the hull some area.
            for (const Vector2& corner : Pose{point.XZ()}.Around(thinnest, thinnest)) part.push_back(corner);
        }
        if (part.empty()) continue;
        // Merges by bounding boxes, not by outlines. Going backwards, an erase shifts only parts
        // that have been looked at already.
        for (size_t i = parts.size(); i-- > 0;) {
            if (!Grown(BoundsOf(parts[i]), apart).Overlaps(BoundsOf(part))) continue;
            part.insert(part.end(), parts[i].begin(), parts[i].end());
            parts.erase(parts.begin() + std::ptrdiff_t(i));
        }
        parts.push_back(HullOf(std::move(part)));
    }
    return parts;
}

Item Measure(const content::Model& model) {
    int coarsest = 0;
    for (int i = 0; i < std::ssize(model.nodes); i++) coarsest = std::max(coarsest, model.LevelOf(i));
    Item item;
    for (int i = 0; i < std::ssize(model.nodes); i++) {
        if (model.nodes[i].mesh < 0) continue;
        // A copy, since Transform changes it in place and several nodes may share a mesh.
        content::Facets facets = model.meshes[model.nodes[i].mesh].facets;
        content::Transform(facets, model.WorldOf(i));
        int level = model.LevelOf(i);
        // A negative level belongs to both sets. With levels 0, 1 and 2, near takes 0 and far
        // takes 2; with 0 alone both take the same facets.
        if (level <= 0) item.near.insert(item.near.end(), facets.begin(), facets.end());
        if (level < 0 || level == coarsest) item.far.insert(item.far.end(), facets.begin(), facets.end());
    }
    item.feet = OutlinesBelow(item.near, 1.65f);
    item.bodies = OutlinesBelow(item.near, 4.5f);
    Outline corners;
    for (const Outline& foot : item.feet) corners.insert(corners.end(), foot.begin(), foot.end());
    // Only what stands below 1.65 m counts, so a wide crown or roof above that does not widen the
    // bounds.
    item.bounds = BoundsOf(corners);
    item.takesTint =
        std::ranges::any_of(item.near, [](auto& facet) { return facet.finish.kind == SurfaceKind::Paint; });
    return item;
}

// Depth first, in the order of the file. The answer is no copy, so Get takes the text while the
// tree still exists.
const std::string* FirstUsedIn(const XmlNode& node) {
    if (node.name == "use") return node.Attribute("template");
    for (const XmlNode& child : node.children) {
        if (const std::string* path = FirstUsedIn(child)) return path;
    }
    return nullptr;
}

} // namespace

// The reference stays good while more items are added, because a map does not move its entries. A
// failure throws before anything is stored.
const Item& Catalogue::Get(const std::string& name, const Origin& asking) {
    if (auto known = items.find(name); known != items.end()) return known->second;
    std::string path = name;
    if (!Contains(name, "/"))
        path = (Exists(TemplateFile("Town/Props/" + name)) ? "Town/Props/" : "Town/House/") + name;
    std::string model = path;
    // If A uses B and B uses C, this ends at C, while the item's path remains A. The limit of 4
    // also ends a ring of templates.
    for (int depth = 0; depth < 4 && Exists(TemplateFile(model)); depth++) {
        XmlNode file = ReadRootOf(TemplateFile(model));
        if (const std::string* used = FirstUsedIn(file)) model = *used;
    }
    if (!Exists(ModelFile(model))) asking.Fail("there is no model " + model);
    Item item = Measure(content::ModelReader().Read(ModelFile(model)));
    item.path = path;
    // The kind follows the model that was found, so a template elsewhere that uses a house counts
    // as a house.
    if (model.starts_with("Town/Tree/")) item.kind = Item::Kind::Tree;
    if (model.starts_with("Town/House/")) item.kind = Item::Kind::House;
    if (model.starts_with("Town/Landmark/")) item.kind = Item::Kind::Landmark;
    return items[name] = std::move(item);
}

} // namespace town
