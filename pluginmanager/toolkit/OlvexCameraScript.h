#pragma once

#include "engine/ui/Canvas.h"

namespace PM {

// The overlay on which partners draw over the game's windows, one unit for each pixel. Below it stands
// whatever they show: elements of the interface, with ObserverColliderPMGUI for touches.
class OlvexCameraScript : public engine::Component {
    DESCRIBED(OlvexCameraScript)

public:
    // Made when it is first asked for, and kept whatever happens to the scenes.
    static engine::Handle<OlvexCameraScript> Instance();
    static bool Exists();

    inline static engine::Event<> SizeChanged; // of the screen, when the overlay has followed

    void Show(bool isShown); // nobody sees, presses or selects what is on it while it is not

    void OnCreated() override;
    void OnStarted() override;

private:
    void RecalculateSizeNow();

    int cameraSize = 0; // half of the screen's height, in pixels
};

} // namespace PM
