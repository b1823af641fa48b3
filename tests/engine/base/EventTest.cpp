/*
 * Checks which handlers an Event calls when listeners are added, removed, dropped or fail, also in
 * the middle of Raise. Hear appends the listener's name and the number to a string that the
 * listeners of a test share, so it shows who was called and in what order. Dropped objects stay in
 * memory until Lifetime::FreeBuried, though handles no longer reach them.
 */
#include "engine/base/Event.h"

#include "engine/base/Log.h"

#include <cstdlib>
#include <gtest/gtest.h>

namespace {

using namespace engine;

class Listener : public Described {
public:
    Listener(std::string name, std::string& calls) : name(std::move(name)), calls(calls) {}
    const Class& GetClass() const override { std::abort(); }
    void Hear(int number) {
        calls += name + std::to_string(number) + " ";
        if (then) then();
    }
    void Fail(int) { throw std::runtime_error("no"); }

    std::string name;
    std::string& calls;
    std::function<void()> then;
};

struct EventTest : testing::Test {
    // Declared before the listeners, which keep a reference to it.
    std::string calls;
    Event<int> event;
    Ref<Listener> a = Make<Listener>("a", calls), b = Make<Listener>("b", calls),
                  c = Make<Listener>("c", calls), d = Make<Listener>("d", calls);
};

TEST_F(EventTest, KeepsToTheListOfItsBeginning) {
    a->then = [&] {
        // b is still called in this round and d not until the next, because Raise keeps to the
        // handlers it began with; c is skipped, since its object is gone.
        event.Remove(b.Get(), &Listener::Hear);
        event.Add(d.Get(), &Listener::Hear);
        c = nullptr;
    };
    for (const auto& listener : {a, b, c}) event.Add(listener.Get(), &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(calls, "a1 b1 ");
    a->then = nullptr;
    event.Raise(2);
    EXPECT_EQ(calls, "a1 b1 a2 d2 ");
}

TEST_F(EventTest, RemovesTheLastOfEqualHandlers) {
    event.Add(a.Get(), &Listener::Hear);
    event.Add(b.Get(), &Listener::Hear);
    event.Add(a.Get(), &Listener::Hear);
    // Taking the first a instead would leave "b1 a1 ".
    event.Remove(a.Get(), &Listener::Hear);
    event.Remove(c.Get(), &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(calls, "a1 b1 ");
}

TEST_F(EventTest, GoesOnBehindAFailingHandler) {
    LogCollector log;
    event.Add(a.Get(), &Listener::Fail);
    event.Add(b.Get(), &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(calls, "b1 ");
    auto lines = log.Take();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].text.find("Listener::Fail"), std::string::npos) << lines[0].text;
}

TEST_F(EventTest, SubscriptionsEndTheirHandler) {
    int heard = 0;
    Subscription subscription = event.Add([&](int number) { heard += number; });
    event.Raise(1);
    subscription.End();
    event.Raise(2);
    EXPECT_EQ(heard, 1);
}

TEST(Ref, KeepsDroppedObjectsUntilTheFramesEnd) {
    std::string calls;
    Event<int> event;
    Ref<Listener> only = Make<Listener>("x", calls);
    Handle<Listener> handle = only;
    Listener* raw = only.Get();
    event.Add(raw, &Listener::Hear);
    raw->then = [&] {
        only = nullptr;
        // raw can still be read here, although its last Ref was given up one line earlier.
        calls += raw->name;
    };
    event.Raise(1);
    EXPECT_EQ(calls, "x1 x");
    EXPECT_FALSE(handle);
    EXPECT_THROW(handle->Hear(2), std::logic_error);
    Lifetime::FreeBuried();
    // The new object may get the same address, but not the same identity.
    EXPECT_NE(Make<Listener>("y", calls).Identity(), handle.Identity());
}

} // namespace
