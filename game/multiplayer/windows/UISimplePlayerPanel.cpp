/*
 * Shows one seat of a joint mission, either taken or waiting. SetPlayer fills the panel from the
 * player's properties, and SetWaitingForPlayer turns it back into a free seat; each has to undo
 * what the other has set, since the same widgets serve both. A click depends on which of the two
 * came last. Taking a seat goes through MultiplayerMissionManager and does not redraw the panel
 * here.
 */
#include "game/multiplayer/windows/UISimplePlayerPanel.h"

#include "engine/scene/NamedValues.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/garage/ui/CarPaint.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/ui/UIMissionReqNotMetPanel.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/MultiColorMedalUI.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/player/profile/UIPlayerProfileWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UISimplePlayerPanel) {
    c.Base<Component>().FIELD(panel).FIELD(name).FIELD(bigName).FIELD(avatar).FIELD(avatarBackground);
    c.FIELD(medal).FIELD(changingSlotsAvaible).FIELD(slot).FIELD(waitingKey).FIELD(waitingSprite);
    c.FIELD(rotateImage).FIELD(car).FIELD(carPaint).METHOD(OnButtonClick).METHOD(SetWaitingForPlayer);
}

void UISimplePlayerPanel::SetPlayer(RoomPlayer seated) {
    if (!seated) return SetWaitingForPlayer();
    player = std::move(seated);
    rotateImage->ToggleRotation(false);
    // Removes the waiting sprite, which would otherwise still lie over the player's own picture.
    avatar->SetOverrideSprite(nullptr);
    PlayerProperties::SetAvatar(player, avatar);
    avatarBackground->SetColor(NamedValues::Get<Color>(IsLocal(player) ? "green" : "white"));

    std::string carId = PlayerProperties::GetPlayerMissionVehicleType(player);
    // The car id comes from the player's properties, so an id that the catalogue does not know
    // hides the picture instead of being looked up.
    if (car) car->Object().SetActive(VehiclesInfo::ContainsItem(carId)); // he may name anything
    if (car && car->Object().IsActiveSelf()) car->SetSprite(VehiclesInfoConfigNode::GetVehicleRender(carId));
    if (carPaint) Garage::CarPaint::Show(*carPaint, carId, player);

    std::string medalId = PlayerProfileManager::GetPlayerChosenMedalId(player);
    // Empty if the panel has no medal widget, if he has chosen no medal, or if no property is
    // found for it. A value here therefore also proves that medal exists, and Init below needs no
    // check of its own.
    auto chosen =
        medal && !medalId.empty() ? PlayerProfileManager::GetMedalProperty(medalId, player) : std::nullopt;
    if (medal) medal->Object().SetActive(chosen.has_value());
    if (chosen) medal->Init(*chosen);
    for (const auto& label : {name, bigName}) {
        // A player's name is shown letter by letter, so markup in it has no effect.
        label->SetRich(false);
        label->SetTextDirectly(ExperienceModule::GetPlayername(player));
        // Exactly one of the two labels is visible: the small one beside a medal, the big one
        // without. Both get the text all the same.
        label->Object().SetActive(label == (chosen ? name : bigName));
    }
}

void UISimplePlayerPanel::SetWaitingForPlayer() {
    // An empty player marks the seat as free, both for Player() and for OnButtonClick.
    player = nullptr;
    rotateImage->ToggleRotation(true);
    name->Object().SetActive(false);
    if (medal) medal->Object().SetActive(false);
    if (car) car->Object().SetActive(false);
    bigName->Object().SetActive(true);
    bigName->SetText(waitingKey);
    avatar->SetOverrideSprite(waitingSprite);
    // Fully transparent, so the green or white of the last player does not remain.
    avatarBackground->SetColor({0, 0, 0, 0});
}

void UISimplePlayerPanel::OnButtonClick() {
    // A taken seat leads to the profile even where changing seats is allowed.
    if (!player && changingSlotsAvaible) return TakeSeat();
    Handle<UIPlayerProfileWindow> profile = Core::UI()->GetWindow<UIPlayerProfileWindow>();
    if (!profile) return;
    // The own profile is asked for with no player, a foreign one with the player of this seat.
    profile->SetPlayer(IsLocal(player) ? nullptr : player);
    profile->Show();
}

void UISimplePlayerPanel::TakeSeat() {
    const Ref<LotmarkMission>& mission = SelectedMissionController::Mission();
    if (!mission) return;
    // The requirements belong to the slot, so the same player may be allowed one seat of a mission
    // and refused another. If refused, he sees the panel with what is missing, provided that
    // window is there.
    if (mission->AreMultiVehicleRequirementsMet(slot)) {
        MultiplayerMissionManager::ChangePlayerSlot(Nembrio::Networking::myPlayer(), mission->Identifier(),
                                                    slot);
    } else if (auto missing = Core::UI()->GetWindow<UIMissionReqNotMetPanel>()) {
        missing->Show();
        missing->Populate(mission, slot, nullptr);
    }
}

} // namespace Lotmark
