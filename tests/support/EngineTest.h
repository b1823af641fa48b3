#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

namespace engine {

// An engine without window for one test: an empty scene, an own data folder, a fixed seed. The test fails on
// any warning or error that it did not announce.
class EngineTest : public testing::Test {
protected:
    EngineTest();
    ~EngineTest() override;

    // Frames of 0.02 seconds: each has exactly one physics step.
    void RunFrames(int count = 1, double secondsEach = 0.02);
    void RunSeconds(double seconds);

    // An object in the test's scene.
    Handle<SceneObject> Create(std::string name = "Object") {
        return scenes.Active()->Create(std::move(name));
    }
    // Instances of a template file, by path without ending, and of the XML text of one.
    Handle<SceneObject> Load(std::string_view path);
    Handle<SceneObject> FromText(std::string_view xml);

    // One log line of a warning or error that holds this text will come, or came already.
    void Expect(std::string textOfLogLine);

private:
    std::unique_ptr<LogCollector> log;
    std::vector<std::string> expected;
};

} // namespace engine
