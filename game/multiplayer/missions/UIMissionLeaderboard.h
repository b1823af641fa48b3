#pragma once

#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Image;
} // namespace engine

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

struct Contestant;

// One row of the standings.
class UILeaderbordPosition final : public engine::Component {
    DESCRIBED(UILeaderbordPosition)

public:
    engine::Handle<engine::CanvasGroup> canvasGroup;
    engine::Handle<Nembrio::UI::Label> pointsLabel, playerNameLabel;
    engine::Handle<engine::Image> playerProfileImage;
    engine::Handle<Nembrio::UI::Label> placeLabel; // these four may be none
    engine::Handle<engine::Image> playerCarImage, playerCarPaint;
    engine::Handle<engine::SceneObject> winner;

    void UpdatePosition(const Contestant& contestant, int pos); // from 0
};

// The standings at the end of a joint mission.
class UIMissionLeaderboard final : public engine::Component {
    DESCRIBED(UIMissionLeaderboard)

public:
    std::vector<engine::Handle<UILeaderbordPosition>> leaderboardPositions;
    int specialIndex = 0; // of the local player's

    void UpdateLeaderboard(); // and follows those who finish or give up later
    void ShowNobody();
    void RemoveEvents() { following.clear(); }

private:
    void FillRows();
    void Show(const std::vector<engine::Ref<Contestant>>& contestants);

    std::vector<engine::Subscription> following;
};

} // namespace Lotmark
