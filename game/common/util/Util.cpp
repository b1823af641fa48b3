/*
 * Collects stateless helpers for text, ranges, the scene's tree, bounds and picking. Those for the
 * tree walk it recursively from the object they are given. Those for bounds gather renderers and
 * merge their boxes through Include, and give Box() if there are none. Searches and picking give
 * null when nothing fits.
 */
#include "game/common/util/Util.h"

#include "engine/base/Format.h"
#include "engine/base/Maths.h"
#include "engine/base/Number.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Queries.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Screen.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/PlayersCulture.h"

namespace Lotmark {

using namespace engine;

namespace {

// Box() stands for nothing yet. The first bounds replace it instead of widening it, or the place
// of the empty box would count as part of the result.
void Include(Box& all, const Box& bounds) {
    if (all == Box())
        all = bounds;
    else
        all.Encapsulate(bounds);
}

} // namespace

// Counts in whole ticks, seconds or hundredths, and splits those. 3725.25 with hours and
// hundredths is 372525 ticks: 62 minutes and a rest of 5.25, which gives 1:02:05.25. Without hours
// the minutes run past 59, so 3725 reads 62:05.
std::string Util::FormatTime(float seconds, bool showHours, bool showCentiseconds) {
    // Rounded before it is divided, or 59.7 would read 00:60.
    const int ticksPerSecond = showCentiseconds ? 100 : 1;
    const int ticksPerMinute = 60 * ticksPerSecond;
    std::int64_t ticks = ToLong(std::round(double(seconds) * ticksPerSecond));
    // Held at 0 for a negative time, whose whole length then stays in the rest.
    std::int64_t minutes = std::max<std::int64_t>(ticks / ticksPerMinute, 0);
    double rest = double(ticks - minutes * ticksPerMinute) / ticksPerSecond;

    std::string text =
        showHours ? Format("{0}:{1:00}:", minutes / 60, minutes % 60) : Format("{0:00}:", minutes);
    // Only the seconds can have a decimal mark, so only they need the player's culture.
    return text +
           Format(Nembrio::Localization::PlayersCulture(), showCentiseconds ? "{0:00.00}" : "{0:00}", rest);
}

int Util::FormatArgsCount(std::string_view text) {
    int count = 0, braces = 0; // two in a row stand for one in the text
    for (char character : text) {
        // A digit counts only after an odd run of braces: "{0}" and "{{{0}}}" have one place each,
        // "{{0}}" has none. "{12}" counts once, as its first digit ends the run, and "{0} {0}"
        // counts twice.
        if (braces % 2 == 1 && character >= '0' && character <= '9') ++count;
        braces = character == '{' ? braces + 1 : 0;
    }
    return count;
}

float Util::Range(float baseMin, float baseMax, float targetMin, float targetMax, float t) {
    // Equal ends would lead to a division by zero.
    if (baseMin == baseMax) baseMax += 0.001f;
    // Range(0, 10, 100, 200, 2.5) gives 125, and a t of 12 gives 200.
    return std::lerp(targetMin, targetMax, Clamp01((t - baseMin) / (baseMax - baseMin)));
}

void Util::PrintList(std::span<const std::string> list, std::string_view listName) {
    Nembrio::Log::InfoFormat("{0} num of elements: {1}", listName, list.size());
    for (std::size_t i = 0; i < list.size(); ++i) Nembrio::Log::InfoFormat("{0}. {1}", i, list[i]);
}

Routine Util::WaitForFrames(int frames) {
    for (int i = 0; i < frames; ++i) co_await EndOfFrame();
}

SceneObject& Util::RootOf(Object& object) {
    return object.Parent() ? RootOf(*object.Parent()) : object;
}

// Beyond its own children the search goes depth first: a match far below the first child is found
// before one directly below the second.
Handle<SceneObject> Util::FindDeepChild(const Object& parent, std::string_view name) {
    if (Handle<Object> own = parent.Child(name)) return own;
    for (const auto& child : parent.Children()) {
        if (Handle<Object> deeper = FindDeepChild(*child, name)) return deeper;
    }
    return nullptr;
}

void Util::MoveToLayer(Object& root, int layer) {
    root.SetLayer(layer);
    for (const auto& child : root.Children()) MoveToLayer(*child, layer);
}

// Sets all of them alike and does not keep their earlier state, so enabling also turns on those
// that were off before. The list returned is what was touched.
Util::Renderers Util::ToggleRenderers(Object& object, bool enable) {
    Renderers renderers = object.GetAllBelow<Renderer>();
    for (const Handle<Renderer>& renderer : renderers) renderer->SetEnabled(enable);
    return renderers;
}

Box Util::CalculateObjectBounds(Object& object) {
    auto meshes = object.GetAllBelow<MeshRenderer>();
    return CalculateObjectBounds({meshes.begin(), meshes.end()}, object.Transform());
}

// Measures along the axes of the given transform. A box 2 wide and 4 long, turned by 45 degrees
// with its object, would fill about 4.24 by 4.24 along the world's axes; here it stays 2 by 4.
Box Util::CalculateObjectBounds(const Renderers& renderers, const Transform& unturned) {
    Vector3 origin = unturned.Position();
    // Applied from right to left: the pivot goes to the origin, the turn is undone, and the pivot
    // goes back, so the object keeps its place.
    Matrix4 unturn = Matrix4::Translate(origin) * Matrix4::Rotate(unturned.Rotation().Inverse()) *
                     Matrix4::Translate(-origin);
    Box all;
    for (const Handle<Renderer>& renderer : renderers)
        Include(all, renderer->LocalBounds().Transformed(unturn * renderer->Transform().World()));
    return all;
}

Box Util::CalculateObjectBoundsSR(Object& object) {
    Box all;
    for (const Handle<SkinnedMeshRenderer>& renderer : object.GetAllBelow<SkinnedMeshRenderer>())
        Include(all, renderer->Bounds());
    return all;
}

float Util::ScreenWorldWidth(Handle<Camera> camera) {
    if (!camera) Nembrio::Log::Warning("Camera is null");
    if (!camera || !camera->isOrthographic) return -1;
    // The orthographic size is half the height of the view: 5 means 10 high, which on a screen of
    // 1920 by 1080 is about 17.8 wide.
    return 2 * camera->orthographicSize * float(Screen::Width()) / float(Screen::Height());
}

Handle<SceneObject> Util::PressedObject(float distance) {
    const Touch* touch = input.Touches().empty() ? nullptr : &input.Touches().front();
    // The first touch goes before the mouse, and a finger or button that is merely held does not
    // count.
    bool hasBegun = touch ? touch->phase == TouchPhase::Began : input.WentDown(MouseButton::Left);
    if (!hasBegun || !Camera::Main()) return nullptr;
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    Vector2 place = touch ? touch->position : input.MousePosition();
    // A graphic of the interface under the pointer takes the press, so nothing behind it is
    // picked.
    if (dispatcher &&
        std::ranges::any_of(dispatcher->HitsAt(place), [](const UiHit& hit) { return bool(hit.graphic); }))
        return nullptr;
    Ray ray = Camera::Main()->ScreenToRay(place);
    RayHit hit;
    return Raycast(ray.origin, ray.direction, distance, {}, hit) ? &hit.collider->Object() : nullptr;
}

Ref<Texture> Util::TakeScreenshot(Camera& camera, int width, int height) {
    auto target = Make<RenderTexture>(width, height);
    camera.Draw(target);
    return target->Read();
}

} // namespace Lotmark
