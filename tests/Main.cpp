#include "engine/base/CallStack.h"
#include "engine/base/Log.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace {

// Below the limit at which ctest kills the process without a word.
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
constexpr unsigned SecondsPerTest = 900;
#else
constexpr unsigned SecondsPerTest = 200;
#endif
constexpr unsigned SecondsPerSoak = 4500; // in a suite whose name begins with Long

// A test that takes too long ends with the call stack of what it was doing.
class Alarm : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        alarm(std::string_view(test.test_suite_name()).starts_with("Long") ? SecondsPerSoak : SecondsPerTest);
    }
    void OnTestEnd(const testing::TestInfo&) override { alarm(0); }
};

} // namespace

int main(int argc, char** argv) {
    setenv("LC_ALL", "C", true); // language and numbers are the same on every machine
    testing::InitGoogleTest(&argc, argv);
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    engine::PrintCallStackOnCrash();
    testing::UnitTest::GetInstance()->listeners().Append(new Alarm);
    int result = RUN_ALL_TESTS();
    engine::FlushLog();
    fflush(nullptr);
    _exit(result);
}
