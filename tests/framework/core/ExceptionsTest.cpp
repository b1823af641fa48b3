/*
 * Checks that Exceptions::Throw really throws or only logs and tells WouldThrow, depending on a
 * text setting that can change while it is followed. The first part must stay ahead of Initialize,
 * since it tests the behaviour before any setting is given.
 */
#include "framework/core/diagnostics/Exceptions.h"

#include "tests/support/EngineTest.h"

namespace Nembrio {

namespace {

class ExceptionsTest : public engine::EngineTest {};

struct BrokenWindow : std::runtime_error {
    using std::runtime_error::runtime_error;
};

TEST_F(ExceptionsTest, FollowTheSetting) {
    std::string reported;
    auto kept = Exceptions::WouldThrow.Add([&](const std::exception& error) { reported = error.what(); });
    Expect("Exception has not been thrown! early");
    Exceptions::Throw(BrokenWindow("early"));
    EXPECT_EQ(reported, "early");

    auto setting = engine::Make<SmartProperty<std::string>>("TRUE");
    Exceptions::Initialize(setting);
    EXPECT_THROW(Exceptions::Throw(BrokenWindow("thrown")), BrokenWindow);
    // "TRUE" switched throwing on, but "yes" does not count as true.
    setting->SetValue("yes");
    Expect("Exception has not been thrown! late");
    Exceptions::Throw(BrokenWindow("late"));
    EXPECT_EQ(reported, "late");

    Exceptions::Initialize(nullptr);
    setting->SetValue("false"); // no longer followed
    EXPECT_THROW(Exceptions::Throw(BrokenWindow("thrown")), BrokenWindow);
}

} // namespace

} // namespace Nembrio
