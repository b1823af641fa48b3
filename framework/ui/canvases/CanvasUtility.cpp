/*
 * Builds the UI camera and the canvases, and works out how far a canvas must keep its windows from
 * the screen's edges. CalculateSafeArea starts from the configured resolution and lets the mode in
 * the config node choose one of three calculations, or none. Fit then hands the result to the
 * scaler and to the windows root. This happens when a canvas is created and again when the screen
 * changes its size.
 */
#include "framework/ui/canvases/CanvasUtility.h"

#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/render/Screen.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::UI::CanvasUtility {

using namespace engine;

namespace {

constexpr float NarrowScreen = 0.59f; // the shorter side by the longer one, of phones but not of tablets

Vector2 ScreenSize() {
    return {float(Screen::Width()), float(Screen::Height())};
}

bool IsPortrait() {
    return Screen::Height() > Screen::Width();
}

float SideRatio(Vector2 size) {
    // The same in both orientations: 1080 x 1920 and 1920 x 1080 both give 0.5625, which counts as
    // narrow.
    return std::min(size.x, size.y) / std::max(size.x, size.y);
}

float MatchOfShorterSide() {
    // 0 stands for the width, which is the shorter side in portrait, and 1 for the height.
    return IsPortrait() ? 0 : 1;
}

Rect DeviceSafeArea() {
    Rect safe = Screen::SafeArea();
    // A side reported as nothing is taken to be the whole screen. Otherwise the reference
    // resolution would become zero.
    if (std::abs(safe.width) < 1) safe.width = ScreenSize().x;
    if (std::abs(safe.height) < 1) safe.height = ScreenSize().y;
    return safe;
}

// The device's safe rectangle becomes the reference resolution.
void CalculateScreenSafeArea(SafeArea& area, float unitsPerPixel) {
    Rect safe = DeviceSafeArea();
    Vector2 screen = ScreenSize();
    area.referenceResolution = safe.Size() * unitsPerPixel;
    // Only the longer side decides. A portrait screen that loses just some width is not shrunk,
    // and its margins stay 0.
    area.isShrank = IsPortrait() ? safe.height < screen.y : safe.width < screen.x;
    if (!area.isShrank) return;
    area.left = safe.x * unitsPerPixel;
    area.right = (screen.x - safe.x - safe.width) * unitsPerPixel;
    // On a screen 2000 pixels high, with a safe area that starts at 60 and is 1840 high, this
    // gives a bottom of 60 and a top of 100 at one unit per pixel.
    area.bottom = safe.y * unitsPerPixel;
    area.top = (screen.y - safe.y - safe.height) * unitsPerPixel;
}

// The device's safe rectangle, in units that come near the configured ones.
void CalculateHybridSafeArea(SafeArea& area) {
    Rect safe = DeviceSafeArea();
    float ratio = SideRatio(ScreenSize());
    // Wide screens such as those of tablets are scaled by their height, narrow ones by their
    // width.
    int axis = int(ratio > NarrowScreen ? Axis::Vertical : Axis::Horizontal);
    // At least one pixel, so that the division below can't meet zero or a negative number.
    float pixels = std::max(safe.Size()[axis] - safe.Min()[axis], 1.0f);
    // A reference width of 1080 on 1440 pixels makes 0.75 units per pixel. The configured
    // resolution has to be read here, because the call overwrites it.
    CalculateScreenSafeArea(area, area.referenceResolution[axis] / pixels);
    if (area.isShrank && ratio < NarrowScreen) area.matchWidthOrHeight = MatchOfShorterSide();
}

// What the screen is longer than the reference resolution stays free at its two ends.
void FreeSpareLength(SafeArea& area, const UIConfigNode& node) {
    Vector2 reference = area.referenceResolution;
    float ratio = SideRatio(ScreenSize());
    // A screen that is less elongated than the reference gives a negative difference, so with a
    // threshold of 0 or more it is left alone.
    area.isShrank = SideRatio(reference) - ratio > node.safeAreaTriggerThreshold;
    if (!area.isShrank) return;
    int along = int(IsPortrait() ? Axis::Vertical : Axis::Horizontal);
    // For a reference of 1080 x 1920 on a screen of 1080 x 2400 the ratio is 0.45, and 1080 / 0.45
    // - 1920 leaves 480 units to spare.
    float extra = reference[1 - along] / ratio - reference[along];
    auto share = [&](float proportion) {
        float cap = float(node.maximumCanvasSafeAreaOffset);
        // A cap below 1 means no limit. Of 480 spare units at a proportion of 0.5 each end gets
        // 240, or 100 if that is the cap.
        return cap >= 1 ? std::min(extra * proportion, cap) : extra * proportion;
    };
    // The padding takes the full extra length even if the ends are capped, so what the cap cuts
    // off goes to the windows.
    area.scalerPadding[along] = extra;
    (IsPortrait() ? area.top : area.left) = share(node.safeAreaProportions);
    (IsPortrait() ? area.bottom : area.right) = share(1 - node.safeAreaProportions);
    if (ratio < NarrowScreen && node.matchShorterDimensionForSafeArea)
        area.matchWidthOrHeight = MatchOfShorterSide();
}

void CalculateCanvasConfigurationSafeArea(SafeArea& area, const UIConfigNode& node) {
    FreeSpareLength(area, node);
    // Here the configured resolution tells landscape from portrait, not the screen.
    if (area.referenceResolution.x <= area.referenceResolution.y) return;
    if (!std::ranges::count(node.safeAreaHorizontalBottomOffsetDevices, Device::Get<Machine>().Model()))
        return;
    area.bottom = node.safeAreaHorizontalBottomOffset;
    // The reference height grows by as much as the bottom margin takes away.
    area.scalerPadding.y += node.safeAreaHorizontalBottomOffset;
}

void Fit(CanvasScaler& scaler, RectTransform& windowsRoot, const SafeArea& area) {
    scaler.SetMatch(area.matchWidthOrHeight);
    scaler.SetReferenceResolution(area.referenceResolution + area.scalerPadding);
    windowsRoot.SetAnchors({0, 0}, {1, 1});
    // The anchors span the whole canvas. The second offset is measured from the upper right
    // corner, so its margins have to be negative to point inwards.
    windowsRoot.SetOffsets({area.left, area.bottom}, {-area.right, -area.top});
}

Handle<SceneObject> CreateOnLayer(SceneObject& parent, std::string name, int layer) {
    Handle<SceneObject> object = parent.CreateChild(std::move(name));
    object->SetLayer(layer);
    return object;
}

} // namespace

bool ScreenHasSize() {
    return Screen::Width() > 0 && Screen::Height() > 0;
}

Handle<Camera> CreateUiCamera(const UIConfigNode& node, SceneObject& parent) {
    Handle<Camera> camera = CreateOnLayer(parent, "Camera", node.uiLayer)->Add<Camera>();
    camera->isOrthographic = true;
    camera->orthographicSize = 5;
    camera->near = -10;
    camera->far = 10;
    camera->clearMode = ClearMode::DepthOnly;
    camera->depth = node.cameraDepth;
    // The camera draws this layer alone, which is why the canvas and its windows root are created
    // on it.
    camera->mask = LayerMask::Of(node.uiLayer);
    camera->allowsMultisampling = node.enableCameraMsaa;
    return camera;
}

WindowCanvas CreateCanvasFromConfig(SceneObject& root, Handle<Camera> camera,
                                    const CanvasConfiguration& configuration, Ref<UIConfigNode> node) {
    Handle<SceneObject> object = CreateOnLayer(root, "Canvas " + configuration.name, node->uiLayer);
    Handle<Canvas> canvas = object->Add<Canvas>();
    canvas->SetCamera(camera);
    canvas->SetPlaneDistance(float(configuration.planeDistance));
    canvas->SetMode(configuration.renderMode);
    Handle<CanvasScaler> scaler = object->Add<CanvasScaler>();
    scaler->SetMatchMode(configuration.screenMatchMode);
    scaler->SetReferencePixelsPerUnit(configuration.referencePixelsPerUnit);
    if (configuration.graphicRaycaster) object->Add<GraphicRaycaster>();

    Handle<RectTransform> windowsRoot =
        CreateOnLayer(*object, "SafeArea", node->uiLayer)->Add<RectTransform>();
    Fit(*scaler, *windowsRoot, CalculateSafeArea(configuration, *node));
    // The listener belongs to the windows root. It holds its own copy of the configuration, so
    // later changes to the caller's don't reach this canvas.
    Screen::sizeChanged.Add(windowsRoot.Get(), [=] {
        // While the screen has no size, the last fit stays in place.
        if (ScreenHasSize()) Fit(*scaler, *windowsRoot, CalculateSafeArea(configuration, *node));
    });
    return {canvas, &windowsRoot->Object()};
}

SafeArea CalculateSafeArea(const CanvasConfiguration& configuration, const UIConfigNode& node) {
    SafeArea area;
    area.referenceResolution = {configuration.referenceResolutionWidth,
                                configuration.referenceResolutionHeight};
    area.matchWidthOrHeight = configuration.matchWidthOrHeight;
    // Without a screen size the ratios would divide by zero, so the configured resolution is
    // returned with no margins.
    if (!ScreenHasSize()) return area;
    switch (node.safeAreaMode) {
    // One unit per pixel: the configured resolution is replaced by the safe area's size in pixels.
    case SafeAreaMode::ScreenSafeArea: CalculateScreenSafeArea(area, 1); break;
    case SafeAreaMode::Hybrid: CalculateHybridSafeArea(area); break;
    case SafeAreaMode::Disabled: break;
    default: CalculateCanvasConfigurationSafeArea(area, node);
    }
    return area;
}

SafeArea CalculateSafeArea(std::string_view canvasId) {
    Ref<UIConfigNode> node =
        Core::Config()->GetDeserializedPropertyTree<UIConfigNode>(UIConfigNode::ConfigKey);
    if (!canvasId.empty() && canvasId != UIConfigNode::MainCanvasName) {
        auto found = std::ranges::find(node->alternativeCanvases, canvasId, &CanvasConfiguration::name);
        if (found != node->alternativeCanvases.end()) return CalculateSafeArea(*found, *node);
        // An unknown name is only logged, and the caller still gets a usable result from the main
        // canvas.
        Log::Warning("The canvas " + std::string(canvasId) + " is not defined in config. Using main canvas.");
    }
    return CalculateSafeArea(node->mainCanvas, *node);
}

} // namespace Nembrio::UI::CanvasUtility
