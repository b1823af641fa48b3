#pragma once

namespace PM {

// Counts who needs the overlay that lies over the game's windows, and shows it while somebody does.
class PMCameraControler {
public:
    static void EnableOlvexCamera();
    static void DisableOlvexCamera();
    static void UpdateCamera();
};

} // namespace PM
