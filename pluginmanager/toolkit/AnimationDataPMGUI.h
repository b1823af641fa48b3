#pragma once

#include "engine/render/Material.h"
#include "pluginmanager/toolkit/EquationsPMGUI.h"
#include "pluginmanager/toolkit/PlacementManagerPMGUI.h"

namespace PM {

enum class AnimationType : std::int32_t { Move = 0, Scale = 1, Rotate = 2 };

// What a declared value means: itself, the value that the object had at first, a place at the screen's edge,
// or something that is added to the other end's value, or multiplied with it.
enum class PositionType : std::int32_t {
    LocalPosition = 0,
    CurrentPosition = 1,
    ScreenEdgeInside = 2,
    ScreenEdgeOutside = 3,
    RelativeVector = 4
};
enum class ScaleType : std::int32_t { LocalScale = 0, CurrentScale = 1, RelativeScale = 2 };
enum class RotationType : std::int32_t { LocalRotation = 0, CurrentRotation = 1 };
enum class ColorType : std::int32_t { Color = 0, CurrentColor = 1 };
enum class AlphaType : std::int32_t { Alpha = 0, CurrentAlpha = 1 };

// How an object moves, grows or turns, as a template declares it.
struct AnimationDataPMGUI {
    AnimationType animationType = AnimationType::Move; // for the reader: its place in the list decides
    bool isUsed = false;
    EasePMGUI ease = EasePMGUI::EaseOutExpo;

    PositionType positionFromType = PositionType::LocalPosition;
    engine::Vector3 positionFrom;
    ScreenEdgePosition positionFromEdge = ScreenEdgePosition::TopLeft;
    engine::Vector2 edgeMarginFrom; // pixels
    PositionType positionToType = PositionType::LocalPosition;
    engine::Vector3 positionTo;
    ScreenEdgePosition positionToEdge = ScreenEdgePosition::TopLeft;
    engine::Vector2 edgeMarginTo;
    // Places count from the middle of the screen, wherever the parent is.
    bool compensateLocalPosition = false;

    ScaleType scaleFromType = ScaleType::LocalScale;
    engine::Vector3 scaleFrom = {1, 1, 1};
    ScaleType scaleToType = ScaleType::LocalScale;
    engine::Vector3 scaleTo = {1, 1, 1};

    RotationType rotationFromType = RotationType::LocalRotation;
    engine::Vector3 rotationFrom; // degrees
    RotationType rotationToType = RotationType::LocalRotation;
    engine::Vector3 rotationTo;

    // For whoever reads them: VelkanAnimationPMGUI moves, scales and turns only.
    ColorType colorFromType = ColorType::Color;
    engine::Color colorFrom = engine::Color::White();
    ColorType colorToType = ColorType::Color;
    engine::Color colorTo = engine::Color::White();
    AlphaType alphaFromType = AlphaType::Alpha;
    float alphaFrom = 0;
    AlphaType alphaToType = AlphaType::Alpha;
    float alphaTo = 1;
    engine::Ref<engine::Material> material;
};

} // namespace PM
