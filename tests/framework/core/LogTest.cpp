/*
 * Checks which messages the logger lets through and where they go. Messages get their categories
 * from the signature of the calling function, and the rules of each added configuration decide by
 * category, severity and priority. What passes reaches a test output that gathers lines in one
 * shared, locked store, which a test empties when it looks. Expect covers the messages that should
 * reach the built-in output.
 */
#include "framework/core/logging/Log.h"

#include "framework/core/logging/CallCategories.h"
#include "framework/core/logging/LoggerConfiguratorOutputLoader.h"
#include "framework/core/logging/LoggerOutput.h"
#include "tests/support/EngineTest.h"

#include <atomic>
#include <thread>

namespace Nembrio::Data {

struct DataService {
    static void Initialize() {
        // Counts as a call from Initialize, so the rules for DataService apply to it too.
        [] { Log::Warning("from a lambda in Initialize"); }();
        Log::Error("an error of Initialize");
    }
};
struct Properties {
    template <class T>
    static T Warn(T value) {
        // With 7 this gives "True 7 True Error": an argument may be used twice, and an empty
        // optional leaves nothing.
        Log::WarningFormat("{1} {0} {1} {2}{3}", value, true, std::optional<int>(), Severity::Error);
        return value;
    }
};

} // namespace Nembrio::Data

namespace Nembrio::FilteredLogger {

namespace {

struct Collected {
    std::mutex lock;
    std::vector<std::string> lines;

    // Hands the lines over and leaves the store empty, under the lock because other threads may
    // still write.
    std::vector<std::string> Take() {
        std::lock_guard guard(lock);
        return std::exchange(lines, {});
    }
} collected;

// A configuration names only the class of its output, so a test has no object to ask. The lines
// therefore go to the shared store.
class TestOutput final : public engine::Described, public ILoggerOutput {
    DESCRIBED(TestOutput)

public:
    void Log(const LogMessage& message) override {
        std::lock_guard guard(collected.lock);
        collected.lines.push_back(message.text);
    }
};

class TestConfig final : public engine::Described, public ILoggerOutputConfig {
    DESCRIBED(TestConfig)

public:
    std::vector<CategoryConfig> Categories() override { return categories; }
    Severity TypeFilter() override { return filter; }
    const engine::Class* OutputProviderType() override { return type; }
    bool DisableBuiltInOutput() override { return disablesBuiltIn; }

    std::vector<CategoryConfig> categories;
    Severity filter = AnySeverity;
    const engine::Class* type = &engine::ClassOf<TestOutput>();
    bool disablesBuiltIn = true;
};

bool loaderFails = false; // other tests share the program

// Logs while the logger is still being made.
class NoisyLoader final : public engine::Described, public ILoggerOutputConfigLoader {
    DESCRIBED(NoisyLoader)

public:
    bool AutogenerateCategories() override { return true; }
    // Returning null means that no configuration was found, which the logger must cope with as
    // well as with the error.
    engine::Ref<ILoggerOutputConfig> Load() override {
        if (loaderFails) Log::Error("the settings are damaged");
        return nullptr;
    }
};

DESCRIBE(TestOutput) {
    c.Base<engine::Described, ILoggerOutput>();
}
DESCRIBE(TestConfig) {
    c.Base<engine::Described, ILoggerOutputConfig>();
}
DESCRIBE(NoisyLoader) {
    c.Base<engine::Described, ILoggerOutputConfigLoader>();
}

class LogTest : public engine::EngineTest {
protected:
    // The flag must be set before Create, because the loader runs inside it.
    LogTest() {
        loaderFails = true;
        Expect("the settings are damaged");
        Log::Create();
        using FilteredLoggerConfigurator::LoggerConfiguratorOutputLoader;
        // Takes away the configuration that Create put in use, so that only those added by a test
        // decide.
        Log::RemoveConfig(LoggerConfiguratorOutputLoader::InUse()->LoggerOutputConfig());
        Log::SetAutogenerateCategories(true);
    }
    engine::Ref<TestConfig> config = engine::Make<TestConfig>();
};

using Lines = std::vector<std::string>;

TEST_F(LogTest, NarrowestRuleDecides) {
    EXPECT_TRUE(Log::IsCreated());
    // The rule for DataService is narrower than the one for Nembrio and wins there, so its warning
    // is dropped and its error kept. Properties has no rule of its own and falls under Nembrio.
    config->categories = {{"Nembrio"}, {"Nembrio.Data.DataService", Severity::Error}};
    Log::AddConfig(config);
    Data::DataService::Initialize();
    Data::Properties::Warn(7);
    EXPECT_EQ(collected.Take(), (Lines{"an error of Initialize", "True 7 True Error"}));
}

TEST_F(LogTest, RulesAskForPriorityAndTheFirstOfEqualOnesCounts) {
    // The first rule asks for priority 2, so "low" with 1 is dropped and "high" with 2 passes. If
    // the second rule counted, both would be dropped.
    config->categories = {{"Nembrio.FilteredLogger", AnySeverity, 2},
                          {"Nembrio.FilteredLogger", Severity::None}};
    Expect("contains duplicate categories:\nNembrio.FilteredLogger\n");
    Log::AddConfig(config);
    EXPECT_FALSE(Log::CanDisplayLog(Severity::Info, 1));
    Log::Info(1, "low");
    Log::Info(2, "high");
    EXPECT_EQ(collected.Take(), Lines{"high"});
}

TEST_F(LogTest, DroppedMessageIsNeverPutTogether) {
    config->filter = Severity::Warning | Severity::Error;
    Log::AddConfig(config);
    bool wasBuilt = false;
    // The logger is given the function, not its text, and calls it only when an output wants the
    // message.
    auto build = [&] {
        wasBuilt = true;
        return "text";
    };
    Log::Info(build);
    EXPECT_FALSE(wasBuilt);
    Log::Warning(build);
    EXPECT_TRUE(wasBuilt);
    EXPECT_EQ(collected.Take(), Lines{"text"});
}

TEST_F(LogTest, BuiltInOutputReturnsWithoutTheConfigurationThatReplacedIt) {
    Log::AddConfig(config);
    Expect("You are trying to load already loaded config.");
    Log::RemoveConfig(config);
    config->disablesBuiltIn = false;
    Log::AddConfig(config);
    Log::AddConfig(config);
    // Drops whatever the steps above logged, so that only the next message is compared.
    collected.Take();
    Expect("to both");
    Log::Error("to both");
    EXPECT_EQ(collected.Take(), Lines{"to both"});
}

TEST_F(LogTest, ConfigurationWithoutUsableOutputIsRefused) {
    // This class is no logger output, so the configuration is refused. Its wish to silence the
    // built-in output must then have no effect either.
    config->type = &engine::ClassOf<TestConfig>();
    Expect("The logger has no output of type 'Nembrio.FilteredLogger.TestConfig'");
    Log::AddConfig(config);
    Expect("still written");
    Log::Error("still written");
}

TEST_F(LogTest, ThreadsWriteWholeLinesWhileOutputsComeAndGo) {
    Log::AddConfig(config); // stays, so that each line has a place to go
    auto other = engine::Make<TestConfig>();
    // This rule takes none of the lines below, so adding and removing the configuration must
    // neither double nor lose one.
    other->categories = {{"Nembrio.FilteredLogger", Severity::None}};
    constexpr int threadCount = 4, linesEach = 25000;
    std::atomic<int> running = threadCount;
    std::vector<std::thread> threads;
    for (int i = 0; i < threadCount; ++i) {
        // The number is copied because the loop changes it, while the counter is shared.
        threads.emplace_back([&running, i] {
            for (int line = 0; line < linesEach; ++line) Log::InfoFormat("thread {0} line {1} end", i, line);
            --running;
        });
    }
    // Goes on until the last thread has written its lines, so that the changes overlap with the
    // writing.
    while (running > 0) {
        Log::AddConfig(other);
        Log::RemoveConfig(other);
    }
    for (std::thread& thread : threads) thread.join();
    Lines lines = collected.Take();
    ASSERT_EQ(lines.size(), threadCount * linesEach);
    // Lines of different threads may mix, but those of one thread must keep their order, so each
    // thread has its own count.
    std::vector<int> next(threadCount, 0);
    for (const std::string& line : lines) {
        // The number follows "thread " at index 7 and is read as one digit, which holds for up to
        // ten threads.
        int thread = line.at(7) - '0';
        ASSERT_EQ(line, engine::Format("thread {0} line {1} end", thread, next.at(thread)++));
    }
}

TEST(CallCategoriesTest, FollowFromTheSignature) {
    struct Case {
        const char* signature;
        Lines categories;
    };
    // Return types, parameters, template arguments, lambdas and anonymous namespaces are left out,
    // and each longer part of the name is a category: A, A.B, A.B.Run. A class outside any
    // namespace gives its own name only, without the method. An empty signature gives none.
    for (const auto& [signature, categories] : std::vector<Case>{
             {"virtual std::function<void(int)>* A::B::Run(std::function<void(bool)>) const::<lambda(int)>",
              {"A", "A.B", "A.B.Run"}},
             {"void A::{anonymous}::B::Wait(A::B::Wait(int)::_ZN1A1B4WaitEi.Frame*)",
              {"A", "A.B", "A.B.Wait"}},
             {"static const U& A::G<T>::Get(const U&) [with U = int; T = A::X]", {"A", "A.G", "A.G.Get"}},
             {"bool A::B::operator()(int)", {"A", "A.B", "A.B.operator"}},
             {"void Bare::Go()", {"Bare"}},
             {"", {}}}) {
        EXPECT_EQ(CategoriesOfSignature(signature), categories) << signature;
    }
}

} // namespace

} // namespace Nembrio::FilteredLogger
