#pragma once

#include <string>
#include <vector>

namespace Lotmark {

// A scene by its name.
struct LevelScene {
    std::string name;

    const std::string& Name() const { return name; }
};

// One scene of a level.
struct LevelSceneData {
    std::string sceneName; // or its path

    // A configuration may set these; nothing depends on them.
    LevelScene scene;
    bool ForceReload = false;
    float SystemPerformanceRequired = 0.5f;
};

// The scenes of which a level consists. Each mission has one of these.
struct LevelData {
    std::vector<LevelSceneData> requiredScenes; // stay while other levels come and go
    std::vector<LevelSceneData> scenesToReload; // the level's own, loaded anew each time
    std::vector<std::string> hints;
};

} // namespace Lotmark
