/*
 * Puts an Animator with each listed state machine on a model, plays one state for a moment and
 * checks that the chosen part of the model has moved.
 */
#include "engine/animation/Animator.h"
#include "tests/support/EngineTest.h"

namespace {

using namespace engine;

class AnimationTest : public EngineTest {};

// Every state machine of the game moves a model that fits it, without a word in the log.
TEST_F(AnimationTest, StateMachinesFitTheirModels) {
    struct Pair {
        const char* machine;
        const char* model;
        const char* moved; // what shows a pose of its own after a second of the second state
    };
    for (const Pair& pair :
         {Pair{"Pedestrian", "People/Man", "Hips/LeftThigh"},
          Pair{"Pedestrian", "People/Woman", "Hips/LeftThigh"}, Pair{"Walker", "People/Man", "Hips/Spine"},
          Pair{"WalkerWithBag", "People/Lady", "Hips/Spine"},
          Pair{"OldWalker", "People/Grandmother", "Hips/Spine"},
          Pair{"Runner", "People/Runner", "Hips/Spine"}, Pair{"Passenger", "People/Lady", "Hips/Spine"},
          Pair{"Sitter", "People/Man", "Hips/Spine"}, Pair{"Wipers", "Cars/van/model", "Wipers"},
          Pair{"CoasterWagon", "Town/Prop/Bench", ""}, Pair{"GarageCar", "Cars/hatch/model", ""}}) {
        SCOPED_TRACE(pair.machine);
        Handle<SceneObject> model = Load(pair.model);
        Handle<Animator> animator = model->Add<Animator>();
        animator->posesUnseen = true;
        animator->machine = resources.Load<StateMachine>(std::string("Animation/") + pair.machine);
        // A failed ASSERT ends the whole test, so later pairs are not tried; the trace names the
        // machine at fault.
        ASSERT_TRUE(animator->machine);
        // An empty path stands for the whole model.
        Handle<SceneObject> moved = *pair.moved ? model->Child(pair.moved) : model;
        ASSERT_TRUE(moved);
        // Collected once, so that both poses list the same transforms in the same order.
        std::vector<Handle<Transform>> all = moved->GetAllBelow<Transform>(true);
        auto pose = [&] {
            std::vector<Matrix4> poses;
            // World matrices also show a movement that comes from a parent.
            for (const Handle<Transform>& transform : all) poses.push_back(transform->World());
            return poses;
        };
        auto before = pose();
        // The second state, or the first where there is no other: five states give index 1, a
        // single one gives 0.
        animator->Play(animator->machine->IdOf(std::min(1, int(animator->machine->states.size()) - 1)));
        animator->Advance(0.4f);
        // One matrix that differs is enough.
        EXPECT_NE(pose(), before);
    }
}

} // namespace
