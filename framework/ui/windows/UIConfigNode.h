#pragma once

#include "engine/ui/Canvas.h"
#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/IStateService.h"

namespace Nembrio::UI {

// How the content keeps away from the edges of the screen.
enum class SafeAreaMode : std::int32_t {
    CanvasConfiguration = 0,
    ScreenSafeArea = 1,
    Disabled = 2,
    Hybrid = 3
};

// One canvas that windows are drawn on.
struct CanvasConfiguration {
    std::string name;
    float referenceResolutionWidth = 1920;
    float referenceResolutionHeight = 1080;
    engine::CanvasMode renderMode = engine::CanvasMode::Camera;
    engine::ScreenMatch screenMatchMode = engine::ScreenMatch::WidthOrHeight;
    float matchWidthOrHeight = 1;
    float referencePixelsPerUnit = 100;
    bool graphicRaycaster = true; // takes the pointer
    int planeDistance = 0;
};

// The windows that are there from the start.
struct PredefinedWindowsConfiguration {
    std::vector<std::string> preloadedWindowsTemplatesPaths = {"UI/PredefinedWindows/ActivityWindow",
                                                               "UI/PredefinedWindows/LoadingWindow",
                                                               "UI/PredefinedWindows/MessageDialog"};
};

// The settings of windows and their canvases.
class UIConfigNode : public Config::ConfigNode {
    DESCRIBED(UIConfigNode)

public:
    static constexpr const char* ConfigKey = "UI";
    static constexpr const char* MainCanvasName = "main";

    std::string Key() const override { return ConfigKey; }
    void OnDeserialization() override { mainCanvas.name = MainCanvasName; }

    CanvasConfiguration mainCanvas = {.name = MainCanvasName};
    std::vector<CanvasConfiguration> alternativeCanvases;
    bool useCanvasHierarchy = false; // a stack of canvases instead of one
    bool disableInactiveCanvas = false;
    int orderInLayerRelativeDistance = 10; // between stacked canvases
    int uiLayer = 5;
    int cameraDepth = 10;
    bool enableCameraMsaa = false;
    engine::Vector3 instantiateAtPosition;

    PredefinedWindowsConfiguration predefinedWindowsConfiguration;
    States::StateEvent lookForNewWindowsEvent = States::StateEvent::StateChange;
    bool resetWindowPositionAtInit = true;

    // The game switches these while it runs.
    bool enableBack = true;
    bool enableBackWithSystemButton = true; // on phones that have one
    int standaloneBackKeyCode = 27;         // an engine::Key: Escape

    SafeAreaMode safeAreaMode = SafeAreaMode::CanvasConfiguration;
    float safeAreaProportions = 0.5f; // share of the spare length at the top or on the left
    float safeAreaTriggerThreshold = 0.001f;
    int maximumCanvasSafeAreaOffset = 0; // 0: no limit
    bool matchShorterDimensionForSafeArea = false;
    float safeAreaHorizontalBottomOffset = 134;
    std::vector<std::string> safeAreaHorizontalBottomOffsetDevices = {
        "iPhone10,3", "iPhone10,6", "iPhone11,2", "iPhone11,4", "iPhone11,6", "iPhone11,8"};
};

} // namespace Nembrio::UI
