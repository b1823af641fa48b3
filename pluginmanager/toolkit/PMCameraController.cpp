/*
 * Lets each caller raise or lower a shared count, and shows or hides the overlay to match it after
 * every change.
 */
#include "pluginmanager/toolkit/PMCameraController.h"

#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/toolkit/OlvexCameraScript.h"

namespace PM {

void PMCameraController::EnableOlvexCamera() {
    Count(1, "EnableOlvexCamera");
    // The count is raised already, so an overlay that is built here appears at once.
    OlvexCameraScript::Instance();
    UpdateCamera();
}

void PMCameraController::DisableOlvexCamera() {
    // With two users the count goes from 2 to 1 and the overlay stays; the next call hides it.
    Count(-1, "DisableOlvexCamera");
    UpdateCamera();
}

void PMCameraController::UpdateCamera() {
    if (OlvexCameraScript::Exists()) OlvexCameraScript::Instance()->Show(cameraSemafor > 0);
}

void PMCameraController::Count(int change, const char* what) {
    cameraSemafor += change;
    PMLogger::Info(
        [&] { return std::string("PMCameraController ") + what + " " + std::to_string(cameraSemafor); },
        LogPriority::Low);
}

} // namespace PM
