#pragma once

#include "game/vehicles/cameras/CameraHudWindow.h"

namespace OrbitingFollowCamera {

// Which view follows which in one camera profile. Numbers are places in the profile's list.
struct StatesInProfile {
    std::string profile;
    std::vector<std::string> relativePositions;
    std::vector<int> pickedStates;           // for each of them, the next one
    bool backToLastStateOnFreeState = false; // after an orbit: the view before it,
    int stateToChangeFromFreeState = 0;      // or else this one
};

// One button that goes to the next view by a table, and shows that view's name.
class ViewHUDStateToggle : public CameraHudWindow {
    DESCRIBED(ViewHUDStateToggle)

public:
    static constexpr std::string_view WindowKey = "ViewHUDStateToggle";

    std::vector<StatesInProfile> profileData; // in the order of the configured profiles

    void SetControllerReference(CameraController& cameraController) override;
    void SwitchCameraState();                                        // the player's press
    void SwitchCameraState(int relativePositionID, bool displayMsg); // not saved

private:
    int CurrentProfileId() const;
    int IndexOf(std::string_view positionID) const; // in the table of the current profile; -1 when absent
    int GetRelativePositionToChange() const;
    bool Select(int index);
    void ShowName() const;

    void OnCameraAttached();
    void OnCameraChanged(const std::string& relativePositionName);
    void OnCameraFreeMove();

    engine::Handle<CameraController> controller;
    bool cameraFreeMoveFlag = false; // an orbit began since the last press
    int lastState = -1;              // the last view that was not the free one
};

} // namespace OrbitingFollowCamera
