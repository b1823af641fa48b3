#include "tools/town/writing/Parts.h"

namespace town {

using namespace engine;

namespace {

using PiecesByTile = std::map<Tile, std::vector<const Piece*>>;

void AddPiece(XmlNode& parent, const Piece& piece) {
    const std::string& path = piece.item->path;
    // The name is what follows the last slash: "Props/Lamp" gives "Lamp". Without a slash rfind
    // returns npos, and npos + 1 is 0, so the whole path is the name.
    XmlNode& use = AddUse(parent, path, path.substr(path.rfind('/') + 1), piece.pose);
    if (piece.isTilted) use.SetAttribute("rotation", Written(piece.World().Rotation().Angles()));
    if (piece.scale != Vector3::One()) use.SetAttribute("scale", Written(piece.scale));
    if (!piece.tint.empty()) Add(Add(use, "at"), "Lotmark.Tint", {{"color", piece.tint}});
    // A lamp stands upright on a slope, while its light lies on it.
    if (!piece.isTilted && std::abs(piece.slope) > 0.002f)
        Add(use, "at", {{"path", "Pool"}, {"rotation", Written(piece.Tilt().Angles())}});
}

// The coarsest shapes of some pieces as one mesh.
content::Facets Merged(const std::vector<const Piece*>& pieces) {
    content::Facets all;
    for (const Piece* piece : pieces) {
        content::Facets facets = piece->FarInWorld();
        // Nobody misses the doors and small windows of a far house.
        constexpr float smallest = 1.75f; // square metres
        // Area() is halved to get square metres, and facets are judged singly: a door of 1 by 1.7
        // m goes, one of 1 by 2 m stays. The list is a local copy, so the piece keeps its facets.
        if (piece->kind == Piece::Kind::House)
            std::erase_if(facets,
                          [](const content::Facet& facet) { return facet.Area().Length() / 2 < smallest; });
        std::ranges::move(facets, std::back_inserter(all));
    }
    return all;
}

// The points are already in world coordinates, so the objects get no position. The path given to
// AddMesh must match the folder and mesh name given to WriteMeshes.
XmlNode MergeTiles(const std::string& name, const PiecesByTile& tiles, const Output& output) {
    XmlNode group = NewObject(name);
    std::vector<content::ModelMesh> meshes;
    for (const auto& [tile, pieces] : tiles) {
        meshes.push_back({tile.Name(), Merged(pieces)});
        AddMesh(Add(group, "object", {{"name", tile.Name()}}),
                output.PathOf("Meshes/" + name + "/" + tile.Name()), false);
    }
    output.WriteMeshes("Meshes/" + name, std::move(meshes));
    return group;
}

void WriteLasting(const Scenery& scenery, const Output& output) {
    XmlNode root = NewObject("Scenery"), landmarks = NewObject("Landmarks");
    PiecesByTile backdrop, standIns;
    for (const Piece& piece : scenery.pieces) {
        Tile tile = Tile::At(piece.pose.at);
        if (piece.kind == Piece::Kind::Landmark) AddPiece(landmarks, piece);
        if (piece.kind == Piece::Kind::Backdrop) backdrop[tile].push_back(&piece);
        if (piece.kind == Piece::Kind::House || piece.kind == Piece::Kind::Tree)
            standIns[tile].push_back(&piece);
    }
    Add(root, "Lotmark.JoinedMeshes");
    root.children.push_back(MergeTiles("Backdrop", backdrop, output));
    root.children.push_back(MergeTiles("StandIns", standIns, output));
    // This goes to the last child, so it must directly follow the adding of "StandIns".
    Add(root.children.back(), "Lotmark.StandIns");
    root.children.push_back(std::move(landmarks));
    root.children.push_back(WriteHorizon(scenery, output));
    root.children.push_back(WriteShade(scenery, output));
    output.WriteTemplate("Scenery", std::move(root));
}

void WriteChunks(const Scenery& scenery, const Output& output) {
    PiecesByTile chunks;
    for (const Piece& piece : scenery.pieces) {
        if (piece.kind != Piece::Kind::Landmark && piece.kind != Piece::Kind::Backdrop)
            chunks[Tile::At(piece.pose.at)].push_back(&piece);
    }
    XmlNode loader = NewObject("Chunks"), whole = NewObject("AllChunks");
    std::vector<std::string> names;
    for (const auto& [tile, pieces] : chunks) {
        std::string name = names.emplace_back(tile.Name());
        XmlNode chunk = NewObject(name);
        Add(chunk, "Lotmark.ChunkContent");
        for (const Piece* piece : pieces) AddPiece(chunk, *piece);
        // Copied before the next line moves the chunk away; the other way round "AllChunks" would
        // get an emptied node.
        whole.children.push_back(chunk);
        output.WriteScene("Chunks/" + name, std::move(chunk));
        std::string centre = Written(scenery.ground.On(tile.Bounds().Centre()));
        Add(Add(loader, "object", {{"name", name}, {"position", centre}}), "Lotmark.Chunk",
            {{"position", centre}, {"scenePath", output.PathOf("Chunks/" + name)}});
    }
    // The names stand in the order of the loader's child objects, which is the map's order of
    // tiles.
    AddItems(Add(loader, "Lotmark.ChunksLoader"), "chunks", names);
    output.WriteTemplate("Chunks", std::move(loader));
    output.WriteTemplate("AllChunks", std::move(whole));
}

} // namespace

void WriteScenery(const Scenery& scenery, const Output& output) {
    WriteLasting(scenery, output);
    WriteChunks(scenery, output);
}

} // namespace town
