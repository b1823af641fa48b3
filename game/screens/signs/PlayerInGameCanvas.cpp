/*
 * Shows a player's name, picture and medal on a plate and fits its opacity and size to the
 * camera's distance in each frame. InitializePlayerCanvas fills it in and fetches the CanvasGroup,
 * without which OnFrame does nothing. While enabled it listens for changed player properties and
 * refreshes only the part that the key concerns.
 */
#include "game/screens/signs/PlayerInGameCanvas.h"

#include "engine/render/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "framework/networking/Networking.h"
#include "framework/ui/localization/Label.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/player/profile/NetworkingPlayerExtension.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/screens/signs/Billboard.h"

namespace Lotmark {

using namespace engine;
using Multiplayer::NetworkingPlayerExtension;

DESCRIBE(PlayerInGameCanvas) {
    c.Base<InGameCanvas>().FIELD(plate).FIELD(nameLabel).FIELD(playerPicture).FIELD(medal).FIELD(medalLabel);
    c.FIELD(canvasOffset).FIELD(blendDistance).FIELD(fullSizeDistance).FIELD(steadyDistance);
    c.FIELD(huntedGround);
}

void PlayerInGameCanvas::InitializePlayerCanvas(RoomPlayer player) {
    myPlayer = player;
    canvasGroup = Get<CanvasGroup>();
    Transform().SetLocalPosition(canvasOffset);
    nameLabel->SetTextDirectly(NetworkingPlayerExtension::PlayerName(player));
    PlayerProperties::SetAvatar(player, playerPicture);
    ShowMedal();
}

void PlayerInGameCanvas::ShowMedal() {
    std::string text = NetworkingPlayerExtension::Medal(myPlayer);
    // An empty text stands for no medal, so its picture is switched off.
    medal->Object().SetActive(!text.empty());
    medalLabel->SetTextDirectly(text);
}

// Follows a fourth-power curve that is flat at both ends and steep in the middle. With
// blendDistance {10, 30}, 15 metres gives u = 0.5 and an opacity of 0.03, 20 metres gives 0.5, and
// 25 metres gives u = 1.5 and 0.97.
float PlayerInGameCanvas::OpacityAt(float distance) const {
    if (distance > blendDistance.y) return 1;
    float u = 2 * InverseLerp(blendDistance.x, blendDistance.y, distance);
    auto fourth = [](float value) { return value * value * value * value; };
    return u < 1 ? fourth(u) / 2 : 1 - fourth(u - 2) / 2;
}

void PlayerInGameCanvas::OnEnabled() {
    watchingPlayer = Nembrio::Networking::PlayerPropertyChangedEvent.Add(
        {this, &PlayerInGameCanvas::OnPlayerPropertyChanged});
}

void PlayerInGameCanvas::OnFrame() {
    Handle<Camera> camera = Billboard::GameplayCamera();
    if (!camera || !canvasGroup) return;
    float distance = Distance(Transform().Position(), camera->Transform().Position());
    canvasGroup->SetOpacity(OpacityAt(distance));
    // The steady range needs x above 0 and no larger than y. With steadyDistance {20, 60} and
    // fullSizeDistance 10, the plate's scale is 0.5 at 5 metres, 1 at 20, 2 at 40, and 3 from 60
    // on.
    float growth = std::clamp(distance, steadyDistance.x, steadyDistance.y) / steadyDistance.x;
    plate->SetLocalScale(Vector3{1, 1, 1} * Clamp01(distance / fullSizeDistance) * growth);
}

void PlayerInGameCanvas::OnDisabled() {
    watchingPlayer.End();
}

void PlayerInGameCanvas::OnPlayerPropertyChanged(const RoomPlayer& player, const std::string& key,
                                                 const Nembrio::Networking::Value&) {
    if (player != myPlayer) return;
    // The name can change under either key; it is read anew through PlayerName rather than taken
    // from the event's value.
    if (key == PlayerProperties::PlayerNamePropertyKey() || key == MiscConfigNode::playerNamePropertyKey)
        nameLabel->SetTextDirectly(NetworkingPlayerExtension::PlayerName(player));
    if (key == PlayerProperties::PlayerMedalPropertyKey()) ShowMedal();
    if (key == "FacebookID") PlayerProperties::SetAvatar(player, playerPicture);
}

} // namespace Lotmark
