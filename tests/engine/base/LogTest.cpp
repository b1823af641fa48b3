/*
 * Checks the log from the calling thread to its outlets: the file, a collector, listeners and the
 * error stream. Lines may come from any thread, but listeners hear them on the main thread, once
 * the log has been flushed and the posted work has run. The last tests cover call stacks, both by
 * looking up a name and by crashing a child process on purpose.
 */
#include "engine/base/Log.h"
#include "engine/base/CallStack.h"
#include "engine/base/MainThread.h"

#include <csignal>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

namespace engine {

namespace {

// Throws std::out_of_range for fewer than eight numbers. It must not be inlined, as tests below
// look for its name in a call stack. One of them also expects the exact place of the at() call, so
// moving that call means changing the expected text as well.
[[gnu::noinline]] void ReadPastTheEnd(const std::vector<int>& numbers) {
    static int sum = 0;
    sum += numbers.at(7);
}

std::string ReadFile(const std::string& path) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

// Logged before main, and so before anything is set up.
const bool IsLoggedEarly = (LogInfo("early"), true);

} // namespace

TEST(Log, TakesLinesFromAllThreadsIntoTheFile) {
    std::string path = testing::TempDir() + "log_test.txt";
    LogCollector collector;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([] {
            for (int j = 0; j < 250; ++j) LogInfo("worker");
        });
    for (std::thread& thread : threads) thread.join();
    ASSERT_TRUE(LogToFile(path));
    ShowLogPlace(LogKind::Error, false);
    LogError("late");
    ShowLogText(LogKind::Warning, false);
    LogWarning("hidden");
    // Four threads with 250 lines each, plus "late" and "hidden", make 1002. The collector still
    // gets the warning that is kept out of the file.
    EXPECT_EQ(collector.Take().size(), 1002u);

    std::string text = ReadFile(path);
    EXPECT_TRUE(IsLoggedEarly);
    EXPECT_NE(text.find("Info: early\n"), std::string::npos);
    // This needs both switches above: with the place shown, or with the warning written, the file
    // would end differently.
    EXPECT_TRUE(text.ends_with("Error: late\n"));
    EXPECT_FALSE(LogToFile("/nowhere/log.txt"));
}

TEST(Log, ExceptionsCarryTheLineOfTheirThrow) {
    LogCollector collector;
    std::exception_ptr error;
    // The error is caught on another thread and logged only after that thread has ended, so the
    // call stack must travel with the exception instead of being taken when it is logged.
    std::thread([&] {
        try {
            ReadPastTheEnd({1, 2});
        } catch (...) {
            error = std::current_exception();
        }
    }).join();
    LogException("Reading", error);
    std::vector<LogLine> lines = collector.Take();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_EQ(lines[0].kind, LogKind::Exception);
    EXPECT_TRUE(lines[0].text.starts_with("Reading: std::out_of_range: vector")) << lines[0].text;
    // The innermost call stands on the first line, and that must be the function that threw.
    std::string firstFrame = lines[0].place.substr(0, lines[0].place.find('\n'));
    EXPECT_NE(firstFrame.find("ReadPastTheEnd"), std::string::npos) << lines[0].place;
    EXPECT_NE(firstFrame.find("(tests/engine/base/LogTest.cpp:16)"), std::string::npos) << lines[0].place;
}

TEST(Log, ListenersMayLogThemselves) {
    std::vector<std::string> heard;
    FlushLog();
    Subscription subscription = LineLogged.Add([&](const LogLine& line) {
        EXPECT_TRUE(IsMainThread());
        heard.push_back(line.text);
        if (line.text == "question") LogInfo("answer");
    });
    std::thread([] { LogInfo("question"); }).join();
    FlushLog();
    // Flushing alone calls no listener; RunPosted does. The answer is logged while the listener
    // runs, so it takes a second flush and a second run to be heard.
    EXPECT_TRUE(heard.empty());
    RunPosted();
    FlushLog();
    RunPosted();
    EXPECT_EQ(heard, (std::vector<std::string>{"question", "answer"}));
}

TEST(Log, MayLoseItsReader) {
    auto logToNobody = [] {
        int ends[2];
        // With the reading end closed, a write to the error stream raises SIGPIPE, which by
        // default would kill the process before it reaches exit code 0.
        if (pipe(ends) != 0 || dup2(ends[1], STDERR_FILENO) < 0 || close(ends[0]) != 0) _exit(1);
        LogInfo("unread");
        FlushLog();
        _exit(0);
    };
    EXPECT_EXIT(logToNobody(), testing::ExitedWithCode(0), "");
}

TEST(CallStack, NamesFunctions) {
    EXPECT_TRUE(SymbolName(reinterpret_cast<const void*>(&ReadPastTheEnd)).ends_with("ReadPastTheEnd"));
    EXPECT_EQ(SymbolName(nullptr), "");
}

TEST(CallStack, CrashesPrintIt) {
    auto crash = [](int signal) {
        PrintCallStackOnCrash();
        raise(signal);
    };
#ifndef __SANITIZE_THREAD__ // lets it pass
    auto damageHeap = [] {
        PrintCallStackOnCrash();
        // A pointer 8 bytes into the block is none that malloc gave out, so the allocator aborts.
        // Volatile keeps the compiler from seeing through the mistake.
        char* volatile inside = static_cast<char*>(malloc(100)) + 8;
        free(inside);
    };
    EXPECT_DEATH(damageHeap(), "LogTest.cpp");
#endif
    // The middle of the pattern lets any number of lines stand between the heading and the first
    // frame from here.
    EXPECT_DEATH(crash(SIGSEGV), "Crash: Segmentation fault\n(.*\n)*.*LogTest.cpp");
    EXPECT_DEATH(crash(SIGALRM), "Crash: Out of time\n(.*\n)*.*LogTest.cpp");
}

} // namespace engine
