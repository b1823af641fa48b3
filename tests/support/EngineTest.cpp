#include "tests/support/EngineTest.h"

#include "engine/base/Files.h"
#include "engine/base/Random.h"

#include <unistd.h>

namespace engine {

namespace {

const bool hasModule = Registry::AddModule("tests", "", "Tests");

// Makes the classes of the program and of its tests known before the first test.
class Classes : public testing::Environment {
    void SetUp() override { Registry::DescribeAll(); }
};

const auto* const classes = testing::AddGlobalTestEnvironment(new Classes);

LogCollector* runningLog = nullptr;
std::vector<LogLine> complaints;

// Only these are kept, or a soak would measure its own log as a leak.
void KeepComplaints() {
    for (LogLine& line : runningLog->Take()) {
        if (line.kind != LogKind::Info) complaints.push_back(std::move(line));
    }
}

void StepUntil(const std::function<bool()>& condition, const std::function<void()>& step) {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    for (; !condition(); step()) {
        if (std::chrono::steady_clock::now() < end) continue;
        ADD_FAILURE() << "what the test waits for never came";
        return;
    }
}

Path OwnFolder() {
    return std::filesystem::temp_directory_path() / ("engine-test-" + std::to_string(getpid()));
}

} // namespace

EngineTest::EngineTest() : log(std::make_unique<LogCollector>()) {
    const Path root = OwnFolder();
    std::filesystem::remove_all(root); // a killed test with the same number has left it
    // The tree's own content, and what the build made beside the test program.
    folders.content = {"content", std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content"};
    folders.data = root / "data";
    folders.cache = root / "cache";
    application.isHeadless = true;
    Layers::Load();
    Random::Shared().Seed(1);
    Clock::SetUtcNow(*ParseDateTime("2021-06-01T12:00:00"));
    scenes.SetActive(scenes.Create("Test"));
    runningLog = log.get();
    Frame::Add(Frame::End, 1000, [] {
        if (runningLog && Clock::FrameCount() % 3000 == 2999) KeepComplaints();
    });
}

EngineTest::~EngineTest() {
    KeepComplaints();
    runningLog = nullptr;
    for (const LogLine& line : std::exchange(complaints, {})) {
        auto isPart = [&](const std::string& text) { return line.text.find(text) != std::string::npos; };
        if (auto found = std::ranges::find_if(expected, isPart); found != expected.end())
            expected.erase(found);
        else if (line.kind == LogKind::Exception || std::ranges::none_of(allowed, isPart))
            ADD_FAILURE() << "unexpected in the log: " << line.text << "\n" << line.place;
    }
    for (const std::string& text : expected) ADD_FAILURE() << "never logged: " << text;
    Delete(OwnFolder()); // not what a test has set as its folder of saves, which may lie anywhere
}

void EngineTest::RunFrames(int count, double secondsEach) {
    for (int i = 0; i < count; ++i) Frame::Run(secondsEach);
}

void EngineTest::RunSeconds(double seconds) {
    RunFrames(int(std::lround(seconds / 0.02)));
}

void EngineTest::RunUntil(const std::function<bool()>& condition) {
    StepUntil(condition, [this] { RunFrames(); });
}

void EngineTest::WaitUntil(const std::function<bool()>& condition, double secondsEach) {
    StepUntil(condition, [=, this] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        RunFrames(1, secondsEach);
    });
}

Handle<SceneObject> EngineTest::Load(std::string_view path) {
    Ref<Template> loaded = resources.Load<Template>(path);
    if (loaded) return loaded->Create();
    ADD_FAILURE() << "there is no template " << path;
    return nullptr;
}

Handle<SceneObject> EngineTest::FromText(std::string_view xml) {
    return Template::FromText(xml)->Create();
}

void EngineTest::Expect(std::string partOfLogLine) {
    expected.push_back(std::move(partOfLogLine));
}

void EngineTest::Allow(std::string partOfLogLine) {
    allowed.push_back(std::move(partOfLogLine));
}

} // namespace engine
