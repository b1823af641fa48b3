#include "pluginmanager/toolkit/PMCameraControler.h"

namespace PM {

void PMCameraControler::EnableOlvexCamera() {}

void PMCameraControler::DisableOlvexCamera() {}

void PMCameraControler::UpdateCamera() {}

} // namespace PM
