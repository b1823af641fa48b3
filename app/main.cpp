#include "app/Arguments.h"

#include "app/Rooms.h"
#include "app/Stage.h"
#include "engine/base/CallStack.h"
#include "engine/base/Heap.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/UnfinishedFiles.h"
#include "engine/device/Preferences.h"
#include "engine/reflect/Registry.h"
#include "engine/render/Display.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Screen.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneLoader.h"
#include "engine/scene/Template.h"
#include "engine/scene/Times.h"
#include "framework/core/Application.h"
#include "framework/core/Core.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/logging/Log.h"
#include "framework/core/metadata/SystemLocaleProvider.h"
#include "framework/core/startup/MainStates.h"
#include "game/common/benchmark/Benchmark.h"
#include "game/services/CrashlyticsCrashLog.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "tools/debug/window/DebugMode.h"

#include <fcntl.h>
#include <iostream>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

namespace app {

using namespace engine;

namespace {

constexpr double FrameSeconds = 1 / 60.0; // of each frame when their number is given

Path UserFolder(const char* variable, const char* otherwise) {
    const char* folder = getenv(variable);
    if (folder && *folder) return folder;
    const char* home = getenv("HOME");
    if (home && *home) return Path(home) / otherwise;
    const passwd* user = getpwuid(getuid());
    return Path(user ? user->pw_dir : "/tmp") / otherwise;
}

// The program lies in build/PRESET. Content is what the tree holds and what the build made next to the
// program.
void SetFolders(const Arguments& arguments) {
    Path build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    folders.content = {build.parent_path().parent_path() / "content", build / "content"};
    application.Load();
    Layers::Load();
    std::string saves = application.identifier + (arguments.hasPartners ? "-partners" : "") +
                        (arguments.isDebug ? "-debug" : "");
    folders.data = arguments.data.empty() ? UserFolder("XDG_DATA_HOME", ".local/share") / saves
                                          : std::filesystem::absolute(arguments.data);
    folders.cache = arguments.data.empty() ? UserFolder("XDG_CACHE_HOME", ".cache") / application.identifier
                                           : folders.data / "cache";
}

// False while another game has the folder: each would write its own state over the saves of the other. The
// system lets go of the lock when the process ends, however that comes.
bool TakeDataFolder() {
    if (FileResult made = MakeFolder(folders.data); !made) LogError("No folder for saves: " + made.Why());
    int folder = open(folders.data.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    const bool isLocked = flock(folder, LOCK_EX | LOCK_NB) == 0; // some disks know no locks
    if (!isLocked && errno == EWOULDBLOCK) return false;
    if (isLocked) DeleteUnfinishedFiles(folders.data);
    if (!LogToFile(folders.data / "log.txt")) LogWarning("The log has no file");
    return true;
}

// What everything above the engine takes for granted. Without the folders, the configuration that the logger
// loads would miss its stored patch.
bool PrepareFramework() {
    Nembrio::Orvane::Application::CacheRuntimeValues();
    Nembrio::Metadata::SystemLocaleProvider::CultureInfo();
    try {
        Nembrio::Log::Create();
        return true;
    } catch (const std::exception& error) {
        LogError(std::string("The game cannot start: ") + error.what());
        return false;
    }
}

bool ShowTemplate(const std::string& path) {
    scenes.Create(path);
    Ref<Template> shown = resources.Load<Template>(path);
    if (!shown) LogError("No template " + path);
    return shown && shown->Create();
}

bool ShowScene(const std::string& path) {
    Answer<Handle<Scene>> scene = scenes.Load(path, LoadMode::Instead, LoadPriority::High);
    while (!scene.IsDone()) Frame::Run(0);
    if (!scene.Succeeded()) LogError("The scene " + path + " cannot be shown: " + scene.Reason());
    return scene.Succeeded();
}

// Returns when the objects of the first scene woke.
bool ShowFirstScene(const Arguments& arguments) {
    Application::beforeFirstScene.Raise();
    bool isShown = arguments.templatePath.empty()
                       ? ShowScene(arguments.scene.empty() ? application.firstScene : arguments.scene)
                       : ShowTemplate(arguments.templatePath);
    if (!isShown) return false;
    SetUpStage();
    Application::afterFirstScene.Raise();
    return true;
}

bool OpenWindow(const Arguments& arguments) {
    const bool isSizeWanted = arguments.hasSize || arguments.frames > 0; // equal pictures on every machine
    if (!Screen::Open(application.name, arguments.width, arguments.height, !isSizeWanted)) return false;
    if (Screen::HasDisplay() || arguments.frames > 0) return true;
    LogError("There is no display to play on. With --headless the game runs without one.");
    return false;
}

// What the window shows, as a PNG file.
void SaveScreenshot(const Path& file) {
    Ref<Texture> picture = Screen::Capture();
    if (!picture)
        LogError("Without a window there is no screenshot");
    else if (FileResult written = WriteBytes(file, WritePng(*picture)); !written)
        LogError("The screenshot could not be written: " + written.Why());
}

// Frames of a fixed length, so that two runs do the same. While a scene loads, time stands and no frame
// counts.
int RunFrames(int count, const Path& screenshot) {
    for (int done = 0; done < count && !application.IsQuitting();) {
        bool waits = SceneLoader::IsLoading();
        if (waits) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Frame::Run(waits ? 0 : FrameSeconds);
        if (!waits) ++done;
    }
    if (!screenshot.empty()) SaveScreenshot(screenshot);
    if (application.IsQuitting()) return application.Status();
    application.Quit();
    Frame::Run(0); // at its end everybody hears of it, and saves
    return application.Status();
}

void PermitPartners(const Arguments& arguments) {
    PM::Surroundings::Permit();
    PM::Surroundings::isInEditor = !arguments.scene.empty() || !arguments.templatePath.empty();
    PM::Surroundings::isForTesters = arguments.isDebug;
    PM::PMLogger::EnableDebug();
}

// In the middle of a frame, as nothing can be shown any more.
void SaveAndLeave() {
    application.Pause(); // whoever has something to save does so now
    bool isSaved = preferences.FlushNow();
    FlushLog();
    _exit(isSaved ? 0 : 1);
}

// Answers the exit status.
int Play(const Arguments& arguments) {
    if (arguments.hasPartners) PermitPartners(arguments);
    if (!PrepareFramework()) return 1;
    Crashlytics::CrashlyticsLogCache earlyErrors;
    if (arguments.isDebug) Lotmark::Performance::DebugMode::SwitchOn();
    if (!application.isHeadless && !OpenWindow(arguments)) return 1;
    Subscription leaving = Display::lost.Add(&SaveAndLeave);
    Benchmarking::Benchmark::canMeasure = !application.isHeadless && arguments.frames == 0;
    const std::string& shownAlone = arguments.templatePath.empty() ? arguments.scene : arguments.templatePath;
    Subscription alone; // also when the services start anew
    if (!shownAlone.empty()) {
        alone = Core::WillInitialize.Add(
            [] { Nembrio::LeaveOutMainStates(*Nembrio::Config::ConfigTools::LoadConfig()); });
    }
    // Sky and fog are those of the active scene. The services make their own the active one when they have
    // started, which may be while the shown one wakes or later.
    auto activateShown = [&] {
        if (Handle<Scene> scene = scenes.Find(shownAlone)) scenes.SetActive(scene);
    };
    Subscription success = Core::InitializationSucceeded.Add(activateShown);
    Subscription failure = Core::InitializationFailed.Add([] { application.Quit(1); });
    if (!ShowFirstScene(arguments)) return 1;
    activateShown();
    Core::IsInitialized(); // the first use starts the services, and they the first state
    return arguments.frames > 0 ? RunFrames(arguments.frames, arguments.screenshot) : Frame::RunUntilQuit();
}

int Run(int count, char** texts) {
    Heap::KeepLittle();
    PrintCallStackOnCrash();
    std::optional<Arguments> arguments = Arguments::Read(count, texts);
    if (!arguments) return 2;
    if (arguments->wantsHelp) return 0;

    Registry::DescribeAll();
    int errors = 0;
    Subscription counting = LineLogged.Add([&](const LogLine& line) {
        if (line.kind != LogKind::Warning && line.kind != LogKind::Info) ++errors;
    });
    application.arguments.assign(texts + 1, texts + count);
    application.isHeadless = arguments->isHeadless;
    Application::QuitOnSignals();
    SetFolders(*arguments);
    bool isSecond = !TakeDataFolder();
    if (isSecond && (arguments->frames == 0 || !arguments->data.empty())) {
        std::cerr << "The game runs already with " << folders.data << ". A second one needs --data DIR.\n";
        return 1;
    }
    // A picture or a check beside the running game does without its saves.
    if (isSecond) folders.data = folders.cache / ("run-" + std::to_string(getpid()));
    Rooms rooms;
    if (!rooms.Open(*arguments)) return 1;
    preferences.Open(folders.data / "preferences");
    if (arguments->showsTimes) Times::Measure();

    int status = Play(*arguments);

    if (!preferences.FlushNow()) status = 1;
    if (arguments->showsTimes && status == 0)
        std::cout << "Start of the services:\n" << Core::StartTimes() << Times::Report() << std::flush;
    FlushLog();
    RunPosted();
    if (isSecond) Delete(folders.data);
    return arguments->frames > 0 && errors > 0 ? 1 : status;
}

} // namespace

} // namespace app

int main(int count, char** texts) {
    _exit(app::Run(count, texts)); // no static object is ever destroyed
}
