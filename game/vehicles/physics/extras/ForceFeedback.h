#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {

class CarDynamics;

// Works out how hard a steering device should pull. The car measures it only with `enableForceFeedback`.
class ForceFeedback : public engine::Component {
    DESCRIBED(ForceFeedback)

public:
    int factor = 1000;
    float multiplier = 0.5f;
    float smoothingFactor = 0.5f; // for the device
    int clampValue = 20;          // N·m
    bool invertForceFeedback = false;

    bool forceFeedbackEnabled = false;
    float forceFeedback = 0; // N·m of this frame
    int force = 0;           // the same for the device

    void InitialiseForceFeedback();
    void ShutDownForceFeedback() const;

    // The way to a steering device. The game supports none, so all of these fail.
    static int GetForegroundWindow() { return 0; }
    static int InitDirectInput(int /*window*/) { return 0; }
    static void Acquire() {}
    static int SetDeviceForcesXY(int /*x*/, int /*y*/) { return 0; }
    static bool StartEffect() { return false; }
    static bool StopEffect() { return false; }
    static bool SetAutoCenter(bool /*autoCentre*/) { return false; }
    static void FreeDirectInput() {}

    void OnStarted() override;
    void OnFrame() override;
    void OnQuitting() override { ShutDownForceFeedback(); }

private:
    engine::Handle<CarDynamics> cardynamics;
};

} // namespace Kordyn
