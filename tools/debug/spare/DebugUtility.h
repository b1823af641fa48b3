#pragma once

#include "engine/base/Rect.h"
#include "engine/render/DebugDraw.h"
#include "engine/scene/Component.h"
#include "game/missions/objectives/FollowObjective.h"

namespace Lotmark {

// Outlines for one frame, upright and facing along z.
class DebugUtility {
public:
    static void DrawBounds(const engine::Box& bounds, const engine::Color& color); // with its diagonal
    static void DrawRect(const engine::Rect& rect, const engine::Color& color, float depth);
};

// Marks the room that its object takes, and which way its box collider faces.
class DrawBounds final : public engine::Component {
    DESCRIBED(DrawBounds)

public:
    engine::Color gizmoColorBase = {1, 1, 1, 0.5f};
    float boundSizeMultiplier = 1.05f;
    bool drawOnPlay = false;

    void OnStarted() override;
    void OnFrame() override;

private:
    engine::Box bounds; // of its renderer, at the start
};

// The distances of a pursuit, for a viewer.
class FollowDebugDrawer final : public engine::Component {
    DESCRIBED(FollowDebugDrawer)

public:
    engine::Ref<Missions::Police::FollowObjective> followObjective;
    float minDistance = 10; // metres
    float minWarningDistance = 20;
    float maxWarningDistance = 30;
    float maxDistance = 40;
};

} // namespace Lotmark
