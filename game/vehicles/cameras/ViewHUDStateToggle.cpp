/*
 * Chooses the next view from a table for each profile. The controller's events keep the orbit flag
 * and the last named view up to date, and a press reads both to decide where to go. A profile's
 * place in profileData also serves as its place in the configuration, so both lists need the same
 * order.
 */
#include "game/vehicles/cameras/ViewHUDStateToggle.h"

#include "framework/core/logging/Log.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/cameras/CameraController.h"
#include "game/vehicles/cameras/CameraFreeMove.h"
#include "game/vehicles/cameras/RelativePosition.h"

namespace OrbitingFollowCamera {

using namespace engine;

DESCRIBE(StatesInProfile) {
    c.FIELD(profile).FIELD(relativePositions).FIELD(pickedStates);
    c.FIELD(backToLastStateOnFreeState).FIELD(stateToChangeFromFreeState);
}

DESCRIBE(ViewHUDStateToggle) {
    c.Base<CameraHudWindow>().FIELD(profileData);
    // The cast picks the overload without arguments; the name alone would be ambiguous.
    c.Method("SwitchCameraState",
             static_cast<void (ViewHUDStateToggle::*)()>(&ViewHUDStateToggle::SwitchCameraState));
}

void ViewHUDStateToggle::SetControllerReference(CameraController& cameraController) {
    // CurrentProfileId falls back to 0, so a first table has to exist.
    Check(!profileData.empty(), "the button for the view needs the table of at least one profile");
    controller = &cameraController;
    CameraController::CameraAttached.Add(this, &ViewHUDStateToggle::OnCameraAttached);
    controller->CameraRelativePositionChanged.Add(this, &ViewHUDStateToggle::OnCameraChanged);
    if (controller->FreeMove())
        controller->FreeMove()->StartDrag.Add(this, &ViewHUDStateToggle::OnCameraFreeMove);
}

void ViewHUDStateToggle::SwitchCameraState() {
    const StatesInProfile& table = profileData[CurrentProfileId()];
    bool wasFree = std::exchange(cameraFreeMoveFlag, false);
    // Going back after an orbit is not saved. The other two ways, the table's view for leaving an
    // orbit and the next view in turn, are saved if the view was found.
    if (wasFree && table.backToLastStateOnFreeState)
        Select(lastState);
    else if (Select(wasFree ? table.stateToChangeFromFreeState : GetRelativePositionToChange()))
        controller->SaveRelativePosition();
    ShowName();
}

void ViewHUDStateToggle::SwitchCameraState(int relativePositionID, bool displayMsg) {
    Select(relativePositionID);
    if (displayMsg) ShowName();
}

int ViewHUDStateToggle::CurrentProfileId() const {
    auto found = std::ranges::find(profileData, controller->CurrentProfile()->id, &StatesInProfile::profile);
    if (found != profileData.end()) return int(found - profileData.begin());
    Nembrio::Log::Error("Didnt found camera profile with given name");
    return 0;
}

int ViewHUDStateToggle::IndexOf(std::string_view positionID) const {
    const std::vector<std::string>& ids = profileData[CurrentProfileId()].relativePositions;
    auto found = std::ranges::find(ids, positionID);
    return found == ids.end() ? -1 : int(found - ids.begin());
}

int ViewHUDStateToggle::GetRelativePositionToChange() const {
    const std::vector<int>& next = profileData[CurrentProfileId()].pickedStates;
    // A view that is not in the table counts as the first. With pickedStates {1, 2, 0}, place 2
    // leads to 0 and an unknown view to 1.
    int index = std::max(0, IndexOf(controller->CurrentRelativePosition()->id));
    return index < std::ssize(next) ? next[index] : -1;
}

bool ViewHUDStateToggle::Select(int index) {
    const auto& profiles = controller->Config()->profiles;
    int profile = CurrentProfileId();
    Ref<RelativePosition> position = profile < std::ssize(profiles) ? profiles[profile]->At(index) : nullptr;
    // The controller is called even when no view was found; the result tells the caller whether
    // there is one to save.
    controller->SetRelativePosition(position);
    return bool(position);
}

void ViewHUDStateToggle::ShowName() const {
    auto message = engine::Make<Lotmark::MessageBase>();
    message->SetText(controller->CurrentRelativePosition()->localizedName);
    if (auto messages = Lotmark::MessagesWindow::Init())
        messages->DisplayMessageForced("UITextPopup", message);
}

void ViewHUDStateToggle::OnCameraAttached() {
    cameraFreeMoveFlag = false;
    // Gives a press after an orbit a place to return to; the view now shown replaces it if the
    // table lists it.
    lastState = std::max(0, IndexOf(controller->Config()->defaultRelativePositionID));
    if (const auto& shown = controller->CurrentRelativePosition()) OnCameraChanged(shown->id);
}

void ViewHUDStateToggle::OnCameraChanged(const std::string& relativePositionName) {
    // The free view is what an orbit shows, so it must not clear the flag.
    if (relativePositionName != RelativePosition::FreeID) cameraFreeMoveFlag = false;
    // A name outside the table leaves the last place as it was.
    if (int index = IndexOf(relativePositionName); index >= 0) lastState = index;
}

void ViewHUDStateToggle::OnCameraFreeMove() {
    if (controller->CurrentRelativePosition()->freeMoveEnabled) cameraFreeMoveFlag = true;
}

} // namespace OrbitingFollowCamera
