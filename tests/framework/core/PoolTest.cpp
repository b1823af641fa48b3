/*
 * Takes and returns objects through three kinds of pool and checks which objects come out, how
 * many are in use or waiting, and which callbacks ran. The fixture's pool makes plain scene
 * objects and counts destructions and resets, while the last two tests build pools of their own
 * for a component class and for a template. Objects are also destroyed behind a pool's back, after
 * which it still has to hand out live ones.
 */
#include "framework/core/pools/ComponentObjectPool.h"
#include "framework/core/spare/ObjectPool.h"
#include "framework/core/spare/TemplateObjectPool.h"
#include "tests/support/EngineTest.h"

namespace Nembrio {

namespace {

using engine::Handle;
using engine::SceneObject;

class Coin final : public engine::Component {
    DESCRIBED(Coin)
};
// The name given here is the one the template text and the expected message further down refer to.
DESCRIBE(Coin) {
    c.Name("Tests.Coin").Base<engine::Component>();
}

struct Counts {
    int count, active, inactive;
    bool operator==(const Counts&) const = default;
};
template <class E>
Counts CountsOf(const IObjectPool<E>& pool) {
    return {pool.Count(), pool.Active(), pool.Inactive()};
}

class PoolTest : public engine::EngineTest {
protected:
    // The three functions make, destroy and reset an element; the last two leave their traces in
    // the counters below.
    ObjectPool<Handle<SceneObject>> pool{[this] { return Create(); },
                                         [this](const Handle<SceneObject>& object) {
                                             ++destroyed;
                                             object->DestroyNow();
                                         },
                                         [this](const Handle<SceneObject>&) { ++reset; }};
    int destroyed = 0;
    int reset = 0;
};

TEST_F(PoolTest, CountsWhatIsInUseAndWhatWaits) {
    pool.SetMaximumInactiveElements(2);
    Handle<SceneObject> taken[] = {pool.Get(), pool.Get(), pool.Get()};
    EXPECT_EQ(CountsOf(pool), (Counts{3, 3, 0}));
    // There is room for 2 waiting objects, so the third to return is destroyed, yet it is reset as
    // well, which makes three resets. Returning the first again, or an object the pool never gave
    // out, changes no number.
    for (const auto& element : taken) pool.Release(element);
    pool.Release(taken[0]);
    pool.Release(Create());
    EXPECT_EQ(CountsOf(pool), (Counts{2, 0, 2}));
    EXPECT_EQ(destroyed, 1);
    EXPECT_EQ(reset, 3);
    EXPECT_EQ(pool.Get(), taken[1]); // the last one to come back
    // Clear drops the one that waits and still counts the one in use. Populate then adds three
    // waiting objects although the limit was set to 2.
    pool.Clear();
    EXPECT_EQ(CountsOf(pool), (Counts{1, 1, 0}));
    pool.Populate(3);
    EXPECT_EQ(CountsOf(pool), (Counts{4, 1, 3}));
}

TEST_F(PoolTest, ReplacesWhatOthersDestroyed) {
    pool.Populate(1);
    Handle<SceneObject> first = pool.Get(), second = pool.Get();
    // One object dies while it waits, the other while in use. The dead one is not reset on its
    // return, and neither is counted at the end.
    pool.Release(first);
    first->DestroyNow();
    second->DestroyNow();
    pool.Release(second);
    EXPECT_EQ(reset, 1);
    EXPECT_TRUE(pool.Get());
    EXPECT_EQ(CountsOf(pool), (Counts{1, 1, 0}));
}

TEST_F(PoolTest, ComponentsShareOneObject) {
    ComponentObjectPool<Coin> coins;
    Handle<Coin> a = coins.Get(), b = coins.Get();
    EXPECT_NE(a, b);
    EXPECT_EQ(&a->Object(), coins.Root().Get());
    EXPECT_EQ(&b->Object(), coins.Root().Get());
    coins.Release(a);
    // Takes the waiting component down with the shared object, so the next Get can't simply hand
    // it out again.
    coins.Root()->DestroyNow();
    EXPECT_TRUE(coins.Get());
}

TEST_F(PoolTest, CopiesTemplates) {
    auto source = engine::Template::FromText(
        R"(<template><object name="Coin" scale="2 2 2"><Tests.Coin/></object></template>)");
    Handle<SceneObject> bag = Create("Bag");
    // The scale differs from the template's, so a coin that took over the 4, or was corrected to
    // 0.5, would show.
    bag->Transform().SetLocalScale({4, 4, 4});
    // Declared before the pool, so that it outlives the callbacks that write to it.
    std::vector<std::string> calls;
    auto note = [&](const char* call) {
        return [&calls, call](const Handle<Coin>&) { calls.push_back(call); };
    };
    TemplateObjectPool<Coin> coins(source, {.parent = bag,
                                            .applyScale = true,
                                            .objectCreated = note("created"),
                                            .willDestroyObject = note("destroyed"),
                                            .objectTaken = note("taken"),
                                            .objectReturned = note("returned")});
    Handle<Coin> coin = coins.Get();
    EXPECT_EQ(coin->Object().Parent(), bag);
    EXPECT_EQ(coin->Transform().LocalScale(), engine::Vector3(2, 2, 2));
    coins.Release(coin);
    coins.Clear();
    EXPECT_EQ(calls, (std::vector<std::string>{"created", "taken", "returned", "destroyed"}));

    Expect("requires component of Tests.Coin type");
    // Nothing is taken from this pool: building it must be enough to raise the message.
    TemplateObjectPool<Coin> wrong(
        engine::Template::FromText("<template><object name=\"Empty\"/></template>"));
    Expect("The resource under No/Such can't be found!");
    EXPECT_FALSE(TemplateObjectPool<>("No/Such").Get());
}

} // namespace

} // namespace Nembrio
