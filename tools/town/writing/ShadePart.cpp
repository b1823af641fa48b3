/*
 * Paints shade as thin faces just above the ground. ShadePainter turns each piece into faces whose
 * corners carry a strength, full at the foot and zero at the outer edge, and collects them by
 * tile. WriteShade feeds it the pieces, all but the backdrop, and only then makes an object and a
 * mesh of each tile, moving the points from world coordinates to the tile's centre.
 */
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

// Keeps a reference to the scenery's ground, so the scenery must outlive it. The tiles are
// complete only after the last call of Add.
class ShadePainter {
public:
    explicit ShadePainter(const Scenery& scenery)
        : ground(scenery.ground), byStreet(scenery.town.areas.asphalt.Widened(14)) {}

    void Add(const Piece& piece) {
        if (piece.kind == Piece::Kind::Tree) return AddCrown(piece);
        bool isHouse = piece.kind == Piece::Kind::House || piece.kind == Piece::Kind::Landmark;
        for (const Outline& foot : piece.item->feet) {
            // The box is taken in the piece's own axes and turns with it. An L-shaped foot is
            // shaded as its full rectangle.
            Rect box = BoundsOf(foot);
            // The longer side decides: a fence of 0.1 by 2 m keeps its shade, a post of 0.2 by 0.2
            // m has none.
            if (std::max(box.width, box.height) < thinnest) continue;
            const Outline around = piece.InWorld({Pose().Corners(box)})[0];
            const Shade shade = isHouse ? Shade{0.46f, 1.3f} : Shade{0.4f, 0.5f};
            AddRound(around, shade);
            if (!isHouse) AddFace(around, std::vector<float>(4, shade.strength)); // a bush is slimmer there
        }
    }

    std::map<Tile, Facets> tiles;

private:
    static constexpr float thinnest = 0.35f; // metres; posts have no shade

    // A strip round a rectangle.
    void AddRound(const Outline& foot, const Shade& shade) {
        Vector2 along = (foot[1] - foot[0]).Normalized() * shade.reach,
                across = (foot[3] - foot[0]).Normalized() * shade.reach;
        // Each corner moves out along both axes, so with a reach of 1.3 m a foot of 10 by 8 m gets
        // an outer edge of 12.6 by 10.6 m. This needs the four corners in order round the
        // rectangle.
        Outline outer{foot[0] - along - across, foot[1] + along - across, foot[2] + along + across,
                      foot[3] - along + across};
        for (size_t i = 0; i < 4; i++) {
            size_t next = (i + 1) % 4;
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
        // A farthest point 2 m from the trunk's axis at scale 1.5 gives 2 * 1.5 * 1.1 = 3.3 m.
        // Only the x scale counts, for both directions.
        radius *= piece.scale.x * wider;
        auto rim = [&](int i) { return piece.pose.Turned(360.0f * float(i) / sides).Moved(0, radius).at; };
        for (int i = 0; i < sides; i++) AddFace({piece.pose.at, rim(i), rim(i + 1)}, {strength, 0, 0});
    }

    // Takes one strength for each corner, in the same order. Corners are laid on the ground one by
    // one, so that a face follows a slope.
    void AddFace(const Outline& outline, std::vector<float> strengths) {
        Facet facet{.shades = std::move(strengths)};
        for (const Vector2& corner : outline)
            facet.points.push_back(ground.On(corner) + Vector3{0, 0.02f, 0});
        if (facet.Area().y < 0) facet.Flip();
        // The first corner alone picks the tile, so a face is never split. A crown's triangles all
        // begin at its centre and stay together, while the sides of a strip may fall into
        // different tiles.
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
            // Only x and z are shifted, as the centre is taken at height 0.
            for (Vector3& point : facet.points) point -= Raised(tile.Bounds().Centre(), 0);
        }
        meshes.push_back({name, std::move(facets)});
    }
    output.WriteMeshes("Meshes/Shade", std::move(meshes));
    return shade;
}

} // namespace town
