/*
 * Loads one scene five times, waiting for each load and two more frames, and checks that a single
 * AttachListener survives.
 */
#include "game/spare/AttachListener.h"

#include "tests/support/CoreTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using AttachListenerTest = Nembrio::CoreTest;

TEST_F(AttachListenerTest, OneIsLeftHoweverOftenItsSceneIsLoaded) {
    StartCore();
    AddContent("Scenes/Ears.scene.xml", "<scene><object name='Ears'><AttachListener/></object></scene>");
    for (int load = 0; load < 5; ++load) {
        Answer<Handle<Scene>> loading = scenes.Load("Ears");
        RunUntil([&] { return loading.IsDone(); });
        RunFrames(2);
    }
    std::vector<Handle<AttachListener>> left = scenes.FindAll<AttachListener>();
    // ASSERT, not EXPECT: with an empty list the next line would read past its end.
    ASSERT_EQ(left.size(), 1u);
    EXPECT_TRUE(left[0]->Object().Child("DynamicAudioListener"));
}

} // namespace
} // namespace Lotmark
