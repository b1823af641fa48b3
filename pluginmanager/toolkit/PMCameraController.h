#pragma once

namespace PM {

// Counts who needs the overlay that lies over the game's windows, and shows it while somebody does.
class PMCameraController {
public:
    static void EnableOlvexCamera();
    static void DisableOlvexCamera(); // once for each time that it was enabled
    static void UpdateCamera();

private:
    static void Count(int change, const char* what);

    inline static int cameraSemafor = 0;
};

} // namespace PM
