#include "tools/town/writing/Parts.h"

namespace town {

using namespace engine;
using content::Facet;
using content::Facets;

namespace {

// How dark the ground is at the foot of something, and how far from it that ends.
struct Shade {
    float strength;
    float reach; // metres
};

class ShadePainter {
public:
    explicit ShadePainter(const Scenery& scenery)
        : ground(scenery.ground), byStreet(scenery.town.areas.asphalt.Widened(14)) {}

    void Add(const Piece& piece) {
        if (piece.kind == Piece::Kind::Tree) return AddCrown(piece);
        bool isHouse = piece.kind == Piece::Kind::House || piece.kind == Piece::Kind::Landmark;
        for (const Outline& foot : piece.InWorld(piece.item->feet))
            AddRound(foot, isHouse ? Shade{0.46f, 1.3f} : Shade{0.4f, 0.5f});
    }

    std::map<Tile, Facets> tiles;

private:
    // A strip round an outline without dents.
    void AddRound(const Outline& whole, const Shade& shade) {
        constexpr float shortest = 0.1f; // metres; of sides
        Outline foot;
        for (const Vector2& corner : whole) {
            if (foot.empty() || Distance(foot.back(), corner) > shortest) foot.push_back(corner);
        }
        if (foot.size() > 1 && Distance(foot.front(), foot.back()) <= shortest) foot.pop_back();
        if (foot.size() < 3) return;
        Vector2 middle = BoundsOf(foot).Centre();
        size_t count = foot.size();
        std::vector<Vector2> outer;
        for (size_t i = 0; i < count; i++) {
            auto outwards = [&](const Vector2& a, const Vector2& b) {
                Vector2 across = RightOf((b - a).Normalized());
                return Dot(across, (a + b) / 2 - middle) < 0 ? -across : across;
            };
            Vector2 way =
                outwards(foot[(i + count - 1) % count], foot[i]) + outwards(foot[i], foot[(i + 1) % count]);
            outer.push_back(foot[i] + way.Normalized() * (shade.reach * 1.2f));
        }
        for (size_t i = 0; i < count; i++) {
            size_t next = (i + 1) % count;
            AddFace({foot[i], outer[i], outer[next], foot[next]}, {shade.strength, 0, 0, shade.strength});
        }
    }

    // Only where somebody drives past.
    void AddCrown(const Piece& piece) {
        constexpr int sides = 6;
        constexpr float wider = 1.1f, strength = 0.55f;
        if (!byStreet.Contains(piece.pose.at)) return;
        float radius = 0;
        for (const Facet& facet : piece.item->far) {
            for (const Vector3& point : facet.points) radius = std::max(radius, point.XZ().Length());
        }
        radius *= piece.scale.x * wider;
        auto rim = [&](int i) { return piece.pose.Turned(360.0f * float(i) / sides).Moved(0, radius).at; };
        for (int i = 0; i < sides; i++) AddFace({piece.pose.at, rim(i), rim(i + 1)}, {strength, 0, 0});
    }

    void AddFace(const Outline& outline, std::vector<float> strengths) {
        Facet facet{.shades = std::move(strengths)};
        for (const Vector2& corner : outline)
            facet.points.push_back(ground.On(corner) + Vector3{0, 0.02f, 0});
        if (facet.Area().y < 0) facet.Flip();
        tiles[Tile::At(outline[0])].push_back(std::move(facet));
    }

    const Ground& ground;
    const Region byStreet;
};

} // namespace

XmlNode WriteShade(const Scenery& scenery, const Output& output) {
    ShadePainter painter(scenery);
    for (const Piece& piece : scenery.pieces) {
        if (piece.kind != Piece::Kind::Backdrop) painter.Add(piece);
    }
    XmlNode shade = NewObject("Shade");
    std::vector<content::ModelMesh> meshes;
    for (auto& [tile, facets] : painter.tiles) {
        std::string name = tile.Name();
        XmlNode& object = AddObject(shade, name, {tile.Bounds().Centre()});
        AddMesh(object, output.PathOf("Meshes/Shade/" + name), false, "Materials/Shade");
        // Only the nearest tiles show it.
        XmlNode& level = Add(Add(Add(object, "LevelGroup"), "levels"), "item", {{"height", "0.6"}});
        AddItems(level, "renderers", {"."});
        for (Facet& facet : facets) {
            for (Vector3& point : facet.points) point -= Raised(tile.Bounds().Centre(), 0);
        }
        meshes.push_back({name, std::move(facets)});
    }
    output.WriteMeshes("Meshes/Shade", std::move(meshes));
    return shade;
}

} // namespace town
