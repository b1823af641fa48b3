/*
 * Reads the XML source of a model and everything it includes into a Model. ReadElement decides
 * what an element means, and shapes end in MakeShape and Emit, which puts their faces into a mesh.
 * Two things are handed down on the way: a Scope with the values formulas can use, and a Brush
 * with the finish, transform and current node. Changes to a brush are made on a copy, so they hold
 * for an element and what is inside it. Materials, meshes and bones are referred to by number, so
 * list entries must keep their places while reading.
 */
#include "tools/content/ModelReader.h"

#include "engine/base/Random.h"
#include "tools/content/Attributes.h"
#include "tools/content/JoinReader.h"
#include "tools/content/Rounding.h"
#include "tools/content/Shapes.h"

#include <fstream>
#include <sstream>

namespace content {
namespace {

using Node = engine::XmlNode;

// The place of a name in the list is cast to the kind, so the list must follow the order of
// SurfaceKind.
SurfaceKind KindNamed(const std::string& name) {
    constexpr std::string_view names[] = {"plain",       "paint",       "brakelamp", "rim",  "brake",
                                          "tyre",        "shiny",       "window",    "lamp", "signalred",
                                          "signalgreen", "signalamber", "contrast"};
    for (size_t i = 0; i < std::size(names); i++) {
        if (names[i] == name) return static_cast<SurfaceKind>(i);
    }
    Fail("unknown kind \"" + name + "\"");
}

// Moves a point by chance, equal points alike.
Vector3 Roughen(const Vector3& point, float distance) {
    uint32_t seed = 0;
    for (int axis = 0; axis < 3; axis++) {
        // The seed comes from the position rounded to 1/500, so 0.0100 and 0.0104 both give 5 and
        // move alike. That keeps faces joined at their shared corners. The cast goes through int
        // because a negative float has no defined value as an unsigned number.
        seed =
            seed * 73856093 + static_cast<uint32_t>(static_cast<int>(std::floor(point[axis] * 500 + 0.5f)));
    }
    engine::Random random(seed);
    return point + Vector3{random.Range(-distance, distance), random.Range(-distance, distance),
                           random.Range(-distance, distance)};
}

// Bends what runs along z into a right-hand turn of this radius, or a left-hand one when it is negative.
Vector3 Bend(const Vector3& point, float radius) {
    // The length along x = 0 is kept: the angle is the distance over the radius. With a radius of
    // 10, the point (0, 0, 15.7) lands near (10, 0, 10), a quarter turn. A radius of 0 must not
    // get here; Emit uses it for "no bend".
    float angle = point.z / radius;
    return {radius - (radius - point.x) * engine::Cos(angle), point.y,
            (radius - point.x) * engine::Sin(angle)};
}

// The picture runs from its lower edge at the foot of the shape to its upper edge at the top.
void PictureUpwards(Facets& facets) {
    // Needs at least one face and a shape with some height, as the height is a divisor. The top
    // gets 0 and the foot 1, while the other coordinate stays in the middle of the picture.
    float low = facets[0].points[0].y;
    float high = low;
    for (const Facet& facet : facets) {
        for (const Vector3& point : facet.points) {
            low = std::min(low, point.y);
            high = std::max(high, point.y);
        }
    }
    for (Facet& facet : facets) {
        for (const Vector3& point : facet.points)
            facet.uvs.push_back({0.5f, (high - point.y) / (high - low)});
    }
}

float LightAt(const Vector3& point, const std::string& formula, const Scope& scope) {
    Scope place(&scope);
    // The coordinates live in a scope of their own, so they hide outer values called x, y or z
    // without changing them.
    place.Set("x", point.x);
    place.Set("y", point.y);
    place.Set("z", point.z);
    return std::clamp(static_cast<float>(place.Number(formula)), 0.0f, 2.0f);
}

void LightFromAbove(Facets& shape, float strength) {
    float low = std::numeric_limits<float>::max(), high = -low;
    for (const Facet& facet : shape) {
        for (const Vector3& point : facet.points) {
            low = std::min(low, point.y);
            high = std::max(high, point.y);
        }
    }
    for (Facet& facet : shape) {
        // Corners without a light start at 1, and those lit by a formula keep it as a factor. A
        // strength of 0.3 gives 0.7 at the foot, 1 halfway up and 1.3 at the top.
        facet.lights.resize(facet.points.size(), 1);
        for (size_t i = 0; i < facet.points.size(); i++)
            facet.lights[i] *= 1 + strength * (2 * engine::InverseLerp(low, high, facet.points[i].y) - 1);
    }
}

// Turns a sheet so that it looks in a direction.
void Face(Facets& facets, const Vector3& direction) {
    // Adds up how much area looks in the direction, so large faces decide and the sheet is flipped
    // as a whole. The areas of a closed body cancel out, so this suits sheets alone.
    float sum = 0;
    for (const Facet& facet : facets) sum += Dot(facet.Area(), direction);
    if (sum < 0) FlipAll(facets);
}

} // namespace

Model ModelReader::Read(const std::filesystem::path& file) {
    model = {};
    // Material 0 is there before anything is read and serves faces that name none. Node 0 is the
    // root, called after the file.
    model.materials.push_back({.name = "Main"});
    model.nodes.push_back({.name = file.stem().string()});
    Scope scope;
    Brush brush;
    // Emit reads a negative mesh number as -1 - node, so -1 means node 0.
    brush.finish.mesh = -1; // the mesh of the first object
    Include(file.string(), scope, brush);
    // Runs once the whole model is read, when no more faces are added to the meshes.
    RoundNormals(model);
    return std::move(model);
}

void ModelReader::Include(const std::string& name, Scope& scope, const Brush& brush) {
    // A path inside a file is relative to the folder of that file. The stack of folders is empty
    // for the outermost one, which is taken as given.
    std::filesystem::path path = folders.empty() ? std::filesystem::path(name) : folders.back() / name;
    path = path.lexically_normal();
    std::ifstream stream(path);
    if (!stream) Fail("no file " + path.string());
    std::stringstream text;
    text << stream.rdbuf();
    files.insert(path.string());
    folders.push_back(path.parent_path());
    try {
        Node document = Node::Read(text.str());
        const Node* root = document.Root();
        if (!root || root->name != "model")
            throw engine::XmlError("the source of a model starts with <model>", 1);
        // Read before the children, so an included file may still change it. The paint is read
        // after them, so there the including file has the last word.
        model.shadeReach = NumberOf(*root, scope, "shade", model.shadeReach);
        if (root->Attribute("ground")) model.onGround = FlagOf(*root, scope, "ground");
        // An included file adds its content but does not change the layer, tag or limits of the
        // root.
        if (folders.size() == 1) ReadNodeAttributes(*root, scope, model.nodes[0]);
        ReadChildren(*root, scope, brush);
        if (const std::string* paint = root->Attribute("paint")) model.paint = ColorNamed(*paint, scope);
    } catch (const engine::XmlError& error) {
        throw PlacedError(path.string() + ":" + std::to_string(error.line) + ": " + error.what());
    }
    folders.pop_back();
}

void ModelReader::ReadChildren(const Node& element, Scope& scope, const Brush& brush) {
    // The same scope is passed on, so a value set by one child is seen by those after it.
    ForEachChild(element, scope, [&](const Node& child) { ReadElement(child, scope, brush); });
}

void ModelReader::ReadElement(const Node& element, Scope& scope, const Brush& brush) {
    const std::string& name = element.name;
    if (name == "component") return; // read with its object
    if (name == "set") {
        // A value given from outside, by <use> or an including file, counts more than a default.
        std::string key = TextOf(element, scope, "name");
        if (!FlagOf(element, scope, "default") || !scope.Has(key))
            scope.Set(key, TextOf(element, scope, "value"));
    } else if (name == "curve") {
        if (FlagOf(element, scope, "default") && scope.Has(TextOf(element, scope, "name"))) return;
        scope.SetCurve(TextOf(element, scope, "name"),
                       CurveThrough(OutlineOf(element, scope, "at"), FlagOf(element, scope, "smooth", true)));
    } else if (name == "include") {
        Include(TextOf(element, scope, "file"), scope, brush);
    } else if (name == "define") {
        definitions.Set(TextOf(element, scope, "name"), element);
    } else if (name == "material") {
        ReadMaterial(element, scope);
    } else if (name == "clip") {
        // The poses inside are gathered in this field by the branch below, and Finish then turns
        // them into tracks. It is emptied first so that nothing is left from the clip before.
        clip = {};
        Scope inner(&scope);
        ReadChildren(element, inner, brush);
        model.clips.push_back(clip.Finish(element, scope, model));
    } else if (name == "pose") {
        clip.Add(element, scope, model);
    } else if (name == "object") {
        ReadObject(element, scope, brush);
    } else if (name == "levels") {
        ReadLevels(element, scope, brush);
    } else {
        // What is left are shapes and containers, which take a finish, a place and perhaps a
        // mirror image.
        Brush own = ReadBrush(element, scope, brush);
        Matrix4 place = ReadPlace(element, scope);
        std::string mirror = TextOf(element, scope, "mirror");
        if (mirror == "no") mirror.clear();
        if (!mirror.empty() && mirror != "x" && mirror != "z" && mirror != "only") {
            Fail("\"mirror\" is x, z, only or no");
        }
        if (mirror != "only") {
            own.transform = brush.transform * place;
            ReadShape(element, scope, own);
        }
        if (!mirror.empty()) {
            // The mirror stands to the left of the place, so it works across the axes of the
            // surroundings: a box at x = 1 gets its image at x = -1. With "only" the image is made
            // without the first one, across x.
            own.transform = brush.transform *
                            Matrix4::Scale(mirror == "z" ? Vector3{1, 1, -1} : Vector3{-1, 1, 1}) * place;
            ReadShape(element, scope, own);
        }
    }
}

void ModelReader::ReadShape(const Node& element, Scope& scope, const Brush& brush) {
    const std::string& name = element.name;
    if (name == "group") {
        // Values set inside a group end with it.
        Scope inner(&scope);
        ReadChildren(element, inner, brush);
    } else if (name == "mesh") {
        // A spare part without an object of its own.
        Brush own = brush;
        own.finish.mesh = model.MeshNamed(TextOf(element, scope, "name"));
        // The transform starts afresh, because the mesh is not placed until an object or an <add>
        // refers to it.
        own.transform = {};
        Scope inner(&scope);
        ReadChildren(element, inner, own);
    } else if (name == "repeat") {
        Repeat(element, scope, brush);
    } else if (name == "use") {
        Use(element, scope, brush);
    } else if (name == "add") {
        // This is a copy of the faces read so far, so the mesh must be filled before it is added.
        // A name not used before makes an empty mesh.
        Facets facets = model.meshes[model.MeshNamed(TextOf(element, scope, "mesh"))].facets;
        for (Facet& facet : facets) {
            // What had gone to another mesh stays there.
            facet.finish.mesh = brush.finish.mesh;
            if (element.Attribute("material")) facet.finish.material = brush.finish.material;
        }
        Emit(std::move(facets), scope, brush);
    } else {
        Facets facets = MakeShape(element, scope, brush);
        // Done before Emit moves the shape, so that up and the facing direction refer to the axes
        // of the shape.
        if (TextOf(element, scope, "pictured") == "up") PictureUpwards(facets);
        if (element.Attribute("facing")) Face(facets, VectorOf(element, scope, "facing", {}));
        Emit(std::move(facets), scope, brush);
    }
}

void ModelReader::Repeat(const Node& element, Scope& scope, const Brush& brush) {
    std::string variable = TextOf(element, scope, "var", "i");
    if (element.Attribute("letters")) {
        int place = 0;
        for (char letter : TextOf(element, scope, "letters")) {
            Scope inner(&scope);
            // Spaces make nothing but count as places: in "A B" the B has i = 2. The letter is set
            // after the place, so without another name in "var" it replaces i.
            inner.Set("i", place++);
            inner.Set(variable, std::string(1, letter));
            if (letter != ' ') ReadChildren(element, inner, brush);
        }
        return;
    }
    std::vector<float> values = NumbersOf(element, scope, "of");
    // The values set the number of runs unless a count is given, which must not exceed them. With
    // values 0.5 and 1.5 the children are read twice, and with a count of 3 and no values the
    // variable is 0, 1 and 2.
    int count = static_cast<int>(NumberOf(element, scope, "count", static_cast<float>(values.size())));
    for (int i = 0; i < count; i++) {
        Scope inner(&scope);
        inner.Set(variable, values.empty() ? i : double(values[i]));
        ReadChildren(element, inner, brush);
    }
}

void ModelReader::Use(const Node& element, Scope& scope, const Brush& brush) {
    const Node* definition = definitions.Find(TextOf(element, scope, "name"));
    if (!definition) Fail("nothing is defined as \"" + TextOf(element, scope, "name") + "\"");
    Scope inner(&scope);
    // The attributes of the definition are its parameters with their defaults. Both they and the
    // values given are worked out in the scope of the caller, so size="size * 2" refers to the
    // outer size.
    for (const engine::XmlAttribute& attribute : definition->attributes) {
        if (attribute.name != "name") inner.Set(attribute.name, scope.Text(attribute.value));
    }
    for (const engine::XmlAttribute& attribute : element.attributes) {
        // An attribute that the definition does not list is no parameter. Place, colour and the
        // like have already gone into the brush.
        if (definition->Attribute(attribute.name) && attribute.name != "name") {
            inner.Set(attribute.name, scope.Text(attribute.value));
        }
    }
    ReadChildren(*definition, inner, brush);
}

void ModelReader::ReadObject(const Node& element, Scope& scope, const Brush& brush) {
    ModelNode node;
    node.name = TextOf(element, scope, "name");
    node.parent = brush.node;
    // The transform of the brush reaches up to the nearest object, so the result is the place
    // below the parent.
    Matrix4 place = brush.transform * ReadPlace(element, scope);
    node.position = place.Position();
    node.rotation = place.Rotation();
    node.scale = place.Scale();
    ReadNodeAttributes(element, scope, node);
    if (element.Attribute("mesh")) node.mesh = model.MeshNamed(TextOf(element, scope, "mesh"));
    if (element.Attribute("camera")) {
        node.camera = ModelCamera{.verticalDegrees = NumberOf(element, scope, "camera", 50),
                                  .near = NumberOf(element, scope, "near", 0.05f)};
    }
    Brush own = ReadBrush(element, scope, brush);
    // The node carries the place from here on; kept in the brush as well, it would move the shapes
    // twice.
    own.transform = {};
    own.node = static_cast<int>(model.nodes.size());
    // Shapes inside make a mesh of its own; -1 - node stands for one that does not exist yet.
    own.finish.mesh = node.mesh >= 0 ? node.mesh : -1 - own.node;
    // Stored before its children are read, which keeps parents first in the list and makes the
    // number in own.node true.
    model.nodes.push_back(std::move(node));
    Scope inner(&scope);
    ReadChildren(element, inner, own);
}

void ModelReader::ReadLevels(const Node& element, Scope& scope, const Brush& brush) {
    // LevelOf takes the number of earlier siblings for the level, so the levels must be the first
    // children.
    if (std::ranges::count(model.nodes, brush.node, &ModelNode::parent) > 0)
        Fail("it must come before other objects");
    std::vector<float> heights = NumbersOf(element, scope, "until");
    if (heights.empty()) Fail("\"until\" takes a height on screen for each level");
    for (size_t level = 0; level < heights.size(); level++) {
        Brush own = brush;
        own.node = static_cast<int>(model.nodes.size());
        own.finish.mesh = -1 - own.node;
        model.nodes.push_back({.name = "Level" + std::to_string(level), .parent = brush.node});
        Scope inner(&scope);
        // The same children are read again for each level, and formulas can use the number to
        // leave out detail.
        inner.Set("level", static_cast<double>(level));
        ReadChildren(element, inner, own);
    }
    // The lowest quality skips the first level, and is to show the finest shapes all the same.
    heights.insert(heights.begin(), heights.front());
    model.nodes[brush.node].levels = heights;
}

void ModelReader::ReadNodeAttributes(const Node& element, const Scope& scope, ModelNode& node) {
    node.layer = TextOf(element, scope, "layer");
    node.tag = TextOf(element, scope, "tag");
    node.walk = TextOf(element, scope, "walk");
    node.active = FlagOf(element, scope, "active", true);
    node.isBone = FlagOf(element, scope, "joint");
    node.levels = NumbersOf(element, scope, "levels");
    node.triangleLimit = static_cast<int>(NumberOf(element, scope, "triangles", 0));
    // Looks at direct children alone. Two components with the same class share one set of fields,
    // where the later value wins.
    for (const Node& child : element.children) {
        if (child.name != "component") continue;
        auto& fields = node.components[TextOf(child, scope, "class")];
        for (const engine::XmlAttribute& attribute : child.attributes) {
            if (attribute.name != "class") fields[attribute.name] = scope.Text(attribute.value);
        }
    }
}

void ModelReader::ReadMaterial(const Node& element, const Scope& scope) {
    ModelMaterial material{.name = TextOf(element, scope, "name"),
                           .shader = TextOf(element, scope, "shader", "lit")};
    if (element.Attribute("color")) {
        // The alpha is read together with a colour; without one the material stays white.
        material.color = ColorNamed(*element.Attribute("color"), scope);
        material.color.a = NumberOf(element, scope, "alpha", 1);
    }
    material.isPainted = FlagOf(element, scope, "painted");
    material.isRound = FlagOf(element, scope, "round");
    material.picture = TextOf(element, scope, "picture");
    // A material defined again replaces the old one in its place, so faces that refer to it by
    // number take the new look. This also works for "Main".
    for (ModelMaterial& old : model.materials) {
        if (old.name == material.name) {
            old = material;
            return;
        }
    }
    model.materials.push_back(std::move(material));
}

void ModelReader::Emit(Facets facets, const Scope& scope, const Brush& brush) {
    // The order matters. Points are roughened where they lie in the object, so that neighbouring
    // shapes move shared corners alike, and the light formula sees the point after the bend.
    Transform(facets, brush.transform);
    for (Facet& facet : facets) {
        for (Vector3& point : facet.points) {
            if (brush.roughness > 0) point = Roughen(point, brush.roughness);
            if (brush.bend != 0) point = Bend(point, brush.bend);
            if (!brush.light.empty()) facet.lights.push_back(LightAt(point, brush.light, scope));
        }
    }
    if (brush.toplight > 0) {
        // Works on the shape as a whole and needs its points in their final position.
        LightFromAbove(facets, brush.toplight);
        RoundShape(facets);
    }
    for (Facet& facet : facets) {
        int& mesh = facet.finish.mesh;
        if (mesh < 0) {
            // The first face of an object makes its mesh: -4 leads to node 3. The mesh takes the
            // name of the node, so nodes with the same name fill the same one. An object without
            // shapes gets none.
            ModelNode& node = model.nodes[-1 - mesh];
            if (node.mesh < 0) node.mesh = model.MeshNamed(node.name);
            mesh = node.mesh;
        }
        model.meshes[mesh].facets.push_back(std::move(facet));
    }
}

Facets ModelReader::MakeShape(const Node& element, Scope& scope, const Brush& brush) {
    const std::string& name = element.name;
    Finish finish = brush.finish;
    if (name == "box") {
        bool isGrounded = FlagOf(element, scope, "grounded");
        // A box without a bottom has edges with one face, so it is marked open to pass the check
        // for holes.
        finish.open |= isGrounded;
        return MakeBox({.size = VectorOf(element, scope, "size", {1, 1, 1}),
                        .bevel = NumberOf(element, scope, "bevel", 0),
                        .top = PairOf(element, scope, "top", {1, 1}),
                        .lean = PairOf(element, scope, "lean", {0, 0}),
                        .withoutBottom = isGrounded},
                       finish);
    }
    if (name == "turned") {
        return MakeTurned(OutlineOf(element, scope, "profile"),
                          static_cast<int>(NumberOf(element, scope, "sides", 12)),
                          FlagOf(element, scope, "ring"), finish);
    }
    if (name == "extruded") {
        return MakeExtruded(OutlineOf(element, scope, "outline"), NumberOf(element, scope, "depth", 1),
                            NumberOf(element, scope, "bevel", 0), finish);
    }
    if (name == "join") {
        // Lets a rail or region take attributes such as colour, kind or material over the brush of
        // the join. It refers to this brush, which outlives the reader.
        auto finishOf = [&](const Node& part, const Scope& inner) {
            return ReadBrush(part, inner, brush).finish;
        };
        return JoinReader(finish, finishOf).Read(element, scope);
    }
    if (name == "face") {
        std::vector<float> v = NumbersOf(element, scope, "points");
        if (v.size() < 9 || v.size() % 3) Fail("\"points\" takes three numbers for each corner");
        Facet facet{.points = {}, .finish = finish};
        for (size_t i = 0; i < v.size(); i += 3) facet.points.push_back({v[i], v[i + 1], v[i + 2]});
        // A single face has no neighbours at its edges and would count as a hole.
        facet.finish.open = true;
        // The corners run clockwise from the lower left one, in the picture too.
        if (TextOf(element, scope, "pictured") == "yes") facet.uvs = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};
        if (!facet.uvs.empty() && facet.points.size() != 4) Fail("a picture needs four corners");
        Facets facets{facet};
        if (FlagOf(element, scope, "both")) {
            // The second face has the opposite winding, so the sheet is seen from behind as well.
            facet.Flip();
            facets.push_back(facet);
        }
        return facets;
    }
    Fail("unknown element");
}

ModelReader::Brush ModelReader::ReadBrush(const Node& element, const Scope& scope, const Brush& outer) {
    Brush brush = outer;
    Finish& finish = brush.finish;
    // A colour of its own ends what was painted or glowing further out.
    if (const std::string* color = element.Attribute("color")) {
        finish.color = ColorNamed(*color, scope);
        finish.kind = SurfaceKind::Plain;
    }
    // Comes after the colour, which resets the kind, so that an element may give both. Paint
    // without a colour of its own becomes white instead of taking the one from further out.
    if (element.Attribute("kind")) {
        finish.kind = KindNamed(TextOf(element, scope, "kind"));
        if (finish.kind == SurfaceKind::Paint && !element.Attribute("color"))
            finish.color = {255, 255, 255, 255};
    }
    if (element.Attribute("material"))
        finish.material = model.MaterialNamed(TextOf(element, scope, "material"));
    if (element.Attribute("into")) finish.mesh = model.MeshNamed(TextOf(element, scope, "into"));
    if (element.Attribute("open")) finish.open = FlagOf(element, scope, "open");
    brush.bend = NumberOf(element, scope, "bend", outer.bend);
    brush.roughness = NumberOf(element, scope, "rough", outer.roughness);
    // Kept as text, since Emit works it out anew for each point.
    if (const std::string* light = element.Attribute("light")) brush.light = *light;
    brush.toplight = NumberOf(element, scope, "toplight", outer.toplight);
    if (element.Attribute("bones")) {
        // Bones replace those from further out. Their objects must have been read before, or
        // NodeNamed throws.
        finish.bones.clear();
        std::stringstream names(TextOf(element, scope, "bones"));
        for (std::string name; names >> name;) finish.bones.push_back(model.NodeNamed(name));
    }
    return brush;
}

Matrix4 ModelReader::ReadPlace(const Node& element, const Scope& scope) {
    Vector3 position = VectorOf(element, scope, "at", {});
    Quaternion rotation = Quaternion::Euler(VectorOf(element, scope, "turn", {}));
    if (element.Attribute("lookat")) {
        // The target is a point in the same axes as "at", and it replaces a turn.
        rotation = Quaternion::LookRotation(VectorOf(element, scope, "lookat", {}) - position);
    }
    return Matrix4::Pose(position, rotation, VectorOf(element, scope, "scale", {1, 1, 1}));
}

} // namespace content
