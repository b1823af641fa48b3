#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

namespace engine {

// An engine without window for one test: an empty scene, an own data folder, a fixed seed, and a wall clock
// that stands at noon of 1 June 2021 and runs with the frames. Each test runs in a process of its own, and
// fails on any warning or error that it did not announce.
class EngineTest : public testing::Test {
protected:
    EngineTest();
    ~EngineTest() override;

    // Each frame of 0.02 seconds has exactly one physics step.
    void RunFrames(int count = 1, double secondsEach = 0.02);
    void RunSeconds(double seconds);
    // Until the condition holds; fails when that takes more than a real minute.
    void RunUntil(const std::function<bool()>& condition);
    // The same for what another thread or process does: frames keep pace with the wall clock, so that
    // nobody's patience ends early.
    void WaitUntil(const std::function<bool()>& condition, double secondsEach = 0.001);

    // An object in the test's scene.
    Handle<SceneObject> Create(std::string name = "Object") {
        return scenes.Active()->Create(std::move(name));
    }
    // An instance of a template file, by path without ending, or of the XML text of one.
    Handle<SceneObject> Load(std::string_view path);
    Handle<SceneObject> FromText(std::string_view xml);

    // One warning or error with this text in it belongs to the test; it fails when none comes.
    void Expect(std::string partOfLogLine);
    // Any number of warnings and errors with this text may come, or none.
    void Allow(std::string partOfLogLine);

private:
    std::unique_ptr<LogCollector> log;
    std::vector<std::string> expected, allowed;
};

} // namespace engine
