#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace Working {

// Which mission needs which, for a viewer.
class MissionDependency final : public engine::Component {
    DESCRIBED(MissionDependency)

public:
    struct Mission {
        std::string id;
        std::shared_ptr<Mission> dependency; // may be none
        std::string dependencyId;

        void InjectDependency(std::shared_ptr<Mission> needed);
    };

    std::vector<std::shared_ptr<Mission>> rootMissions, missions;
};

// The sounds of a scene, for a viewer.
class AudioSourceViewer final : public engine::Component {
    DESCRIBED(AudioSourceViewer)

public:
    std::vector<engine::Handle<engine::AudioSource>> Sources, NotMuted;
};

// How a tool marks the points of a route.
class ControlPointPlotterEditor : public engine::Component {
    DESCRIBED(ControlPointPlotterEditor)

public:
    engine::Vector3 labelOffset = {2, 2, 2};
    engine::Vector3 lineOffset = {0, 2.5f, 0};
    std::vector<engine::Color> groupColor = {
        engine::Color::Yellow(), {0, 1, 1, 1}, engine::Color::Green(), {1, 0, 1, 1}, engine::Color::Blue()};
    bool drawPointGizmos = true;
};

// Three marks that test scenes may carry.
class NewBehaviourScript final : public engine::Component {
    DESCRIBED(NewBehaviourScript)
};

class TestPM final : public engine::Component {
    DESCRIBED(TestPM)
};

class TestingCommands final : public engine::Component {
    DESCRIBED(TestingCommands)
};

} // namespace Working
