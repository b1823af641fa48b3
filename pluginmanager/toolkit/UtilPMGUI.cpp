/*
 * Gives the overlay stateless helpers for bounds, colliders, meshes, textures, colours, screen
 * measures and text. They work from their arguments, and a few also read the screen, the clock or
 * the shared random numbers. Those that make a mesh or a texture return a new one and leave their
 * source as it is. Unusable input mostly leads to a fallback value instead of an exception, such
 * as white for a colour that can't be read.
 */
#include "pluginmanager/toolkit/UtilPMGUI.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/CapsuleCollider.h"
#include "engine/physics/SphereCollider.h"
#include "engine/render/DebugDraw.h"
#include "engine/render/Screen.h"

namespace PM {

using namespace engine;

namespace {

constexpr std::string_view colorSeparator = "\x1E"; // the control character that separates records

// Wrap cuts between whole code points and comes back to bytes here, so a letter of several bytes
// is never split.
std::string Utf8(std::u32string_view letters) {
    std::string text;
    for (char32_t letter : letters) AppendCodePoint(text, letter);
    return text;
}

} // namespace

Box UtilPMGUI::CalculateObjectBounds(const SceneObject& object) {
    return CalculateObjectBounds(object.GetAllBelow<Graphic>());
}

Box UtilPMGUI::CalculateObjectBounds(std::span<const Handle<Graphic>> graphics) {
    Box bounds;
    for (const Handle<Graphic>& graphic : graphics) {
        if (!graphic) continue;
        // The zero box stands for "nothing yet". The first graphic replaces it, because
        // encapsulating from there would pull the origin into the result.
        if (bounds == Box())
            bounds = graphic->Rect().Bounds();
        else
            bounds.Encapsulate(graphic->Rect().Bounds());
    }
    return bounds;
}

Vector2 UtilPMGUI::InUnitsOf(const Transform& transform, const Vector2& pixels) {
    Vector3 scale = transform.Scale();
    // At scale 0.5, 100 pixels are 200 units. An axis that is scaled to 0 gives 0 instead of a
    // division by zero.
    return {scale.x != 0 ? pixels.x / scale.x : 0, scale.y != 0 ? pixels.y / scale.y : 0};
}

void UtilPMGUI::DrawBounds(const Box& bounds, const Color& color) {
    // The outline lies flat at the depth of the centre, while the diagonal runs from corner to
    // corner through the whole depth of the box.
    DrawRect(Rect::FromMinMax(bounds.Min().XY(), bounds.Max().XY()), color, bounds.centre.z);
    DebugDraw::Line(bounds.Min(), bounds.Max(), color);
}

void UtilPMGUI::DrawRect(const Rect& rect, const Color& color, float depth) {
    Vector2 min = rect.Min(), max = rect.Max();
    DebugDraw::Line({max.x, max.y, depth}, {min.x, max.y, depth}, color);
    DebugDraw::Line({max.x, max.y, depth}, {max.x, min.y, depth}, color);
    DebugDraw::Line({min.x, max.y, depth}, {min.x, min.y, depth}, color);
    DebugDraw::Line({max.x, min.y, depth}, {min.x, min.y, depth}, color);
}

void UtilPMGUI::ResetTransform(Transform& transform) {
    transform.SetLocalPosition({});
    transform.SetLocalRotation({});
    transform.SetLocalScale({1, 1, 1});
}

void UtilPMGUI::CopyColliderToObject(const Handle<Collider>& source, SceneObject& target) {
    if (Handle<BoxCollider> box = As<BoxCollider>(source)) {
        // A collider of the same shape that is already there is reused and overwritten; one of
        // another shape stays beside the new one.
        Handle<BoxCollider> copy = target.GetOrAdd<BoxCollider>();
        copy->SetCentre(box->Centre());
        copy->SetSize(box->Size());
    } else if (Handle<SphereCollider> sphere = As<SphereCollider>(source)) {
        Handle<SphereCollider> copy = target.GetOrAdd<SphereCollider>();
        copy->SetCentre(sphere->Centre());
        copy->SetRadius(sphere->Radius());
    } else if (Handle<CapsuleCollider> capsule = As<CapsuleCollider>(source)) {
        Handle<CapsuleCollider> copy = target.GetOrAdd<CapsuleCollider>();
        copy->SetCentre(capsule->Centre());
        copy->SetRadius(capsule->Radius());
        copy->SetHeight(capsule->Height());
    } else {
        LogError("Unsupported collider type");
    }
}

Ref<Mesh> UtilPMGUI::PrepareMesh(float meshWidth, float meshHeight) {
    // Half of a tenth: a width of 100 gives corners at -5 and 5, so the mesh is 10 wide.
    Vector2 half = Vector2{meshWidth, meshHeight} / 20;
    Ref<Mesh> mesh = Make<Mesh>();
    mesh->name = "plane" + ToText(meshWidth) + "x" + ToText(meshHeight);
    mesh->SetPositions(std::array<Vector3, 4>{
        {{-half.x, -half.y, 0}, {half.x, -half.y, 0}, {-half.x, half.y, 0}, {half.x, half.y, 0}}});
    constexpr std::array<Vector2, 4> corners = {{{0, 0}, {1, 0}, {0, 1}, {1, 1}}};
    mesh->SetTextureCoordinates(corners, 0);
    mesh->SetTextureCoordinates(corners, 1);
    // Both triangles share the edge between corners 1 and 2 and turn the same way. Turning the
    // order around would flip the normals that are calculated from it below.
    mesh->SetTriangles(std::array<std::uint32_t, 6>{0, 2, 1, 2, 3, 1});
    mesh->RecalculateNormals();
    return mesh;
}

Ref<Mesh> UtilPMGUI::CreateMeshCopy(const Mesh& source) {
    Ref<Mesh> copy = Make<Mesh>();
    copy->name = source.name;
    copy->SetPositions(source.Positions());
    copy->SetTextureCoordinates(source.TextureCoordinates());
    copy->SetColors(source.Colors());
    copy->SetTriangles(source.Triangles());
    return copy;
}

void UtilPMGUI::SetMeshColors(Mesh& mesh, const Color& color) {
    // One colour for each vertex, so the positions have to be set before.
    mesh.SetColors(std::vector<Color>(std::size_t(mesh.VertexCount()), color));
}

Ref<Texture> UtilPMGUI::ResizeTexture(const Texture& texture, int width, int height) {
    // Mixes four neighbours: a and b along the lower row, c and d along the upper one, then both
    // results by y. The alpha is 255 whatever the source holds, so transparency is lost.
    auto blend = [](Color32 a, Color32 b, Color32 c, Color32 d, float x, float y) {
        auto channel = [=](std::uint8_t Color32::*part) {
            float lower = LerpUnclamped(float(a.*part), float(b.*part), x);
            float upper = LerpUnclamped(float(c.*part), float(d.*part), x);
            return std::uint8_t(std::lround(LerpUnclamped(lower, upper, y)));
        };
        return Color32{channel(&Color32::r), channel(&Color32::g), channel(&Color32::b), 255};
    };
    Ref<Texture> resized = Make<Texture>(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // From a width of 4 to one of 8, column 3 comes from 1.5: left is 1, and pixels 1 and
            // 2 count half each.
            float fromX = float(x) * float(texture.Width()) / float(width);
            float fromY = float(y) * float(texture.Height()) / float(height);
            int left = int(fromX), lower = int(fromY); // outside of it, the nearest pixel counts
            resized->SetPixel(x, y,
                              blend(texture.Pixel(left, lower), texture.Pixel(left + 1, lower),
                                    texture.Pixel(left, lower + 1), texture.Pixel(left + 1, lower + 1),
                                    fromX - float(left), fromY - float(lower)));
        }
    }
    resized->Upload();
    return resized;
}

std::string UtilPMGUI::ColorToString(const Color& color) {
    // The alpha isn't written, so it does not survive the way through text and back.
    return ToText(color.r).append(colorSeparator) + ToText(color.g).append(colorSeparator) + ToText(color.b);
}

Color UtilPMGUI::ColorFromString(std::string_view serial) {
    std::vector<std::string> parts = Split(serial, colorSeparator);
    // Further parts are ignored; fewer than three can't make a colour.
    if (parts.size() < 3) return Color::White();
    std::optional<float> red = ParseFloat(parts[0]), green = ParseFloat(parts[1]),
                         blue = ParseFloat(parts[2]);
    // This asks whether each part could be read, not whether it is 0, so black comes back as
    // black. One unreadable part turns the whole colour white.
    return red && green && blue ? Color(*red, *green, *blue) : Color::White();
}

bool UtilPMGUI::IsScreenHD() {
    auto [smaller, larger] = std::minmax(Screen::Width(), Screen::Height());
    return larger > 1000 && smaller > 700;
}

float UtilPMGUI::ScreenWorldWidth(const Handle<Camera>& camera) {
    if (!camera) LogWarning("Camera is null");
    if (!camera || !camera->isOrthographic) return -1;
    // The orthographic size is half the height of the view. With size 5 on 1920 x 1080 the height
    // is 10 and the width about 17.8.
    return 2 * camera->orthographicSize * float(Screen::Width()) / float(Screen::Height());
}

Vector3 UtilPMGUI::TranslatePointerPosition(const Camera& camera, const Vector2& pointer) {
    Vector3 place = camera.ScreenToWorld({pointer.x, pointer.y, 0});
    // The depth is set from the camera's own z, one unit further along the world's axis, whatever
    // depth the conversion gave.
    return {place.x, place.y, camera.Transform().Position().z + 1};
}

bool UtilPMGUI::Contains(const Rect& rect, const Vector2& position) {
    auto isWithin = [](float value, float from, float length) {
        // From 0 with length 10, both 0 and 10 are within; with length -1 any value is.
        return length < 0 || (value >= from && value <= from + length);
    };
    return isWithin(position.x, rect.x, rect.width) && isWithin(position.y, rect.y, rect.height);
}

std::int64_t UtilPMGUI::TimeStamp() {
    // Local time shifts with the time zone and with daylight saving, so two stamps need not differ
    // by the time that passed between them.
    return std::int64_t((Clock::LocalNow() - DateTime(1970, 1, 1)).TotalMilliseconds());
}

std::int64_t UtilPMGUI::CreateUniqueId() {
    // The random part can reach about 17 minutes in milliseconds. Ids made in the same millisecond
    // thus hardly meet, but they don't sort by when they were made.
    return TimeStamp() + Random::Shared().Range(0, 1000000);
}

// Words stay whole as long as they fit into a line.
std::string UtilPMGUI::Wrap(std::string_view text, int textWidth) {
    std::u32string letters;
    for (char32_t letter : CodePoints(text)) letters += letter;
    // A width below 1 would make empty pieces and never come to an end.
    auto width = std::size_t(std::max(textWidth, 1));
    // A text that fits comes back as it is, without the line end that wrapped lines get.
    if (letters.size() <= width) return std::string(text);
    std::string wrapped;
    std::u32string_view rest = letters;
    while (!rest.empty()) {
        std::size_t length = std::min(width, rest.size());
        std::size_t blank = rest.substr(0, length).rfind(U' ');
        // Cuts before the last blank, which then leads the next line: "aaa bbb ccc" at width 5
        // becomes "aaa", " bbb" and " ccc". A blank at 0 doesn't count, as taking away 0 letters
        // would loop forever; a word that is too long is cut at the full width instead.
        if (rest.size() >= width && blank != rest.npos && blank > 0) length = blank;
        wrapped += Utf8(rest.substr(0, length)) + "\n";
        rest.remove_prefix(length);
    }
    return wrapped;
}

} // namespace PM
