/*
 * Shows one row of the leaderboard by passing what it is given straight to the widgets behind its
 * handles. Only the connected state is remembered.
 */
#include "game/multiplayer/missions/MissionPosition.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionPosition) {
    c.Base<Component>().FIELD(selection).FIELD(avatarFrame).FIELD(selectedColor).FIELD(normalColor);
    c.FIELD(playerName).FIELD(avatar).FIELD(stateIcon).FIELD(group);
}

void MissionPosition::Select(bool selected) {
    for (const Handle<Image>& image : {selection, avatarFrame})
        image->SetColor(selected ? selectedColor : normalColor);
}

void MissionPosition::SetActive(bool active) {
    Object().SetActive(active);
}

void MissionPosition::SetAvatar(Ref<Sprite> sprite) {
    avatar->SetOverrideSprite(std::move(sprite));
}

// Rich text is off, so markup typed into a name shows as plain characters.
void MissionPosition::SetPlayerName(const std::string& text) {
    playerName->SetRich(false);
    playerName->SetTextDirectly(text);
}

// Without a sprite the icon is disabled and keeps its last picture.
void MissionPosition::SetState(Ref<Sprite> sprite) {
    stateIcon->SetEnabled(bool(sprite));
    if (sprite) stateIcon->SetSprite(std::move(sprite));
}

// Opacity is written only on a change; the first call with true does nothing.
void MissionPosition::SetPlayerConnected(bool connected) {
    if (std::exchange(isInMission, connected) != connected) group->SetOpacity(connected ? 1 : 0.33f);
}

} // namespace Lotmark
