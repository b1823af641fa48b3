/*
 * Changes the count first and then lets UpdateCamera apply it, which acts only on an overlay that
 * already exists.
 */
#include "pluginmanager/toolkit/PMCameraControler.h"

#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/toolkit/OlvexCameraScript.h"

namespace PM {

void PMCameraControler::EnableOlvexCamera() {
    Count(1, "EnableOlvexCamera");
    // Called for its effect: it builds the overlay if there is none, which UpdateCamera alone
    // would not do.
    OlvexCameraScript::Instance();
    UpdateCamera();
}

void PMCameraControler::DisableOlvexCamera() {
    Count(-1, "DisableOlvexCamera");
    UpdateCamera();
}

void PMCameraControler::UpdateCamera() {
    if (OlvexCameraScript::Exists()) OlvexCameraScript::Instance()->Show(cameraSemafor > 0);
}

void PMCameraControler::Count(int change, const char* what) {
    cameraSemafor += change;
    PMLogger::Info(
        [&] { return std::string("PMCameraControler ") + what + " " + std::to_string(cameraSemafor); },
        LogPriority::Low);
}

} // namespace PM
