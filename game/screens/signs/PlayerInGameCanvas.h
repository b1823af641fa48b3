#pragma once

#include "engine/base/Vector3.h"
#include "framework/networking/IPlayer.h"
#include "game/player/profile/RoomPlayer.h"
#include "game/screens/signs/InGameCanvas.h"

namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
} // namespace engine
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// The name tag above another player's car. It fades as the camera comes near.
class PlayerInGameCanvas : public InGameCanvas {
    DESCRIBED(PlayerInGameCanvas)

public:
    static constexpr const char* templatePath = "Templates/UI/PlayerCanvas";

    engine::Handle<engine::RectTransform> plate;
    engine::Handle<engine::SceneObject> huntedGround; // on while he is a robber
    engine::Handle<Nembrio::UI::Label> nameLabel;
    engine::Handle<engine::Image> playerPicture;
    engine::Handle<engine::Image> medal;
    engine::Handle<Nembrio::UI::Label> medalLabel;
    engine::Vector3 canvasOffset;            // metres from the car
    engine::Vector2 blendDistance;           // metres from the camera: unseen below x, whole beyond y
    float fullSizeDistance = 0;              // metres from the camera; nearer, it grows no more on the screen
    engine::Vector2 steadyDistance = {1, 1}; // the same; between them it shrinks no more, so he can be read

    void InitializePlayerCanvas(RoomPlayer player);
    float OpacityAt(float distance) const;

    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void ShowMedal();
    void OnPlayerPropertyChanged(const RoomPlayer& player, const std::string& key,
                                 const Nembrio::Networking::Value& value);

    RoomPlayer myPlayer;
    engine::Handle<engine::CanvasGroup> canvasGroup;
    engine::Subscription watchingPlayer;
};

} // namespace Lotmark
