#include "tests/support/EngineTest.h"

namespace {

using namespace engine;

std::vector<std::string> calls;

class Probe : public Component {
    DESCRIBED(Probe)

public:
    int frames = 0;
    void OnCreated() override { calls.push_back("created " + Object().Name()); }
    void OnEnabled() override { calls.push_back("enabled " + Object().Name()); }
    void OnStarted() override { calls.push_back("started " + Object().Name()); }
    void OnFrame() override { ++frames; }
    void OnDisabled() override { calls.push_back("disabled " + Object().Name()); }
    void OnDestroyed() override { calls.push_back("destroyed " + Object().Name()); }

    Routine Count() {
        for (int i = 0; i < 3; ++i) {
            calls.push_back("count " + std::to_string(i));
            co_await NextFrame();
        }
    }
};

DESCRIBE(Probe) {
    c.Name("Probe").Base<Component>();
}

class ComponentTest : public EngineTest {};

TEST_F(ComponentTest, HooksComeInOrder) {
    Handle<SceneObject> object = Create("A");
    Handle<Probe> probe = object->Add<Probe>();
    probe->Start(probe->Count());
    RunFrames(2);
    object->Destroy();
    EXPECT_TRUE(probe);
    EXPECT_FALSE(scenes.Find<Probe>());
    RunFrames();
    EXPECT_FALSE(probe);
    EXPECT_EQ(calls, (std::vector<std::string>{"created A", "enabled A", "count 0", "started A", "count 1",
                                               "count 2", "disabled A", "destroyed A"}));
}

} // namespace
