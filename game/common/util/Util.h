#pragma once

#include "engine/base/Box.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Routine.h"

#include <span>
#include <string>

namespace Lotmark {

// Small helpers of the game.
class Util {
public:
    using Object = engine::SceneObject;
    using Renderers = std::vector<engine::Handle<engine::Renderer>>;

    static constexpr char separator = 30; // between records in one text

    // As on a clock: 01:16, or 1:02:05.25 with hours and hundredths.
    static std::string FormatTime(float seconds, bool showHours, bool showCentiseconds);
    static int FormatArgsCount(std::string_view text); // places such as {0}
    // From one range onto another, and no further than its ends.
    static float Range(float baseMin, float baseMax, float targetMin, float targetMax, float t);
    // Of one size, and the second has all that the first has, however often.
    template <class Elements>
    static bool UnorderedEqual(const Elements& a, const Elements& b) {
        return a.size() == b.size() &&
               std::ranges::all_of(a, [&](const auto& each) { return std::ranges::count(b, each) > 0; });
    }
    static void PrintList(std::span<const std::string> list, std::string_view listName);
    static engine::Routine WaitForFrames(int frames); // to the end of each

    static Object& RootOf(Object& object); // the topmost above it, or itself
    // Looks at its own children first.
    static engine::Handle<Object> FindDeepChild(const Object& parent, std::string_view name);
    static void MoveToLayer(Object& root, int layer);
    static Renderers ToggleRenderers(Object& object, bool enable); // on it and on what is active below it

    // In the world, around the meshes on and below it as if it were not turned.
    static engine::Box CalculateObjectBounds(Object& object);
    static engine::Box CalculateObjectBounds(const Renderers& renderers, const engine::Transform& unturned);
    static engine::Box CalculateObjectBoundsSR(Object& object); // around its skinned meshes, as they stand

    // In metres; -1 unless the camera is orthographic.
    static float ScreenWorldWidth(engine::Handle<engine::Camera> camera);
    // What a touch or click that has just begun beside the user interface points at, within so many metres.
    static engine::Handle<Object> PressedObject(float distance);
    // None without a window.
    static engine::Ref<engine::Texture> TakeScreenshot(engine::Camera& camera, int width, int height);
};

} // namespace Lotmark
