/*
 * Tests the game in two ways. Within the test's own process it loads the content through the
 * engine's loaders and goes through the fields in the class registry. As a separate process it
 * starts the real program and judges it by its exit status and by the files in its data folder. A
 * program that is to be stopped or disturbed must first have written its log, which WaitForStart
 * waits for.
 */
#include "engine/base/Files.h"
#include "engine/base/Xml.h"
#include "engine/device/Preferences.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/startup/MainStates.h"
#include "tests/support/EngineTest.h"
#include "tests/support/GameProcess.h"

#include <filesystem>

namespace {

using namespace engine;

class GameTest : public EngineTest {
protected:
    // Scenes start the services, whose states would load scenes of their own.
    GameTest() {
        preferences.Open(folders.data / "preferences");
        Nembrio::LeaveOutMainStates(*Nembrio::Config::ConfigTools::LoadConfig());
    }
    // A derived destructor runs before that of its base, so the preferences are written before
    // EngineTest is taken down.
    ~GameTest() override { (void)preferences.FlushNow(); }
};

// Any mistake in a file is an error in the log, which fails the test.
TEST_F(GameTest, AllContentLoads) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator("content")) {
        std::string path = std::filesystem::relative(entry.path(), "content").string();
        std::string_view file = path;
        auto load = [&](std::string_view ending, auto loaded) {
            // Does nothing for files with another ending. "UI/Menu.scene.xml" matches ".scene.xml"
            // and is loaded as "UI/Menu", since names are relative to content and have no ending.
            if (file.ends_with(ending) && !loaded(file.substr(0, file.size() - ending.size())))
                ADD_FAILURE() << path << " does not load";
        };
        load(".template.xml", [](std::string_view name) { return bool(resources.Load<Template>(name)); });
        load(".asset.xml", [](std::string_view name) { return bool(resources.Load<Resource>(name)); });
        load(".scene.xml", [&](std::string_view name) {
            // A scene loads over several frames, so frames have to run until the answer is there.
            Answer<Handle<Scene>> scene = scenes.Load(name);
            RunUntil([&] { return scene.IsDone(); });
            return scene.Succeeded();
        });
        // Applies to XML files with other endings too, which no loader above has read.
        if (file.ends_with(".xml")) {
            EXPECT_NO_THROW(XmlNode::Read(*ReadText(entry.path()))) << path;
        }
    }
}

// Such a field would be neither copied with its template nor saved, without a word.
TEST_F(GameTest, NoFieldLacksTheDescriptionOfItsClass) {
    for (const Class* owner : Registry::Classes()) {
        for (const Field& field : owner->Fields()) {
            // Containers are unwrapped down to what they hold: for a list of lists of X it is X
            // that needs a description.
            const Class* type = field.type;
            while (type->Element()) type = type->Element();
            EXPECT_NE(type->GetKind(), Kind::Unknown) << field.owner->Name() << "." << field.name;
        }
    }
}

// Once it has its log, the program listens to signals and holds its folder.
void WaitForStart(GameProcess& player, const Path& saves) {
    // Waits up to 600 times 0.1 seconds, a minute, and fails at once if the program ends before it
    // has a log.
    for (int i = 0; i < 600 && !Exists(saves / "log.txt"); ++i) ASSERT_FALSE(player.WaitForEnd(0.1));
}

TEST_F(GameTest, TheProgramEndsWhenItsSystemAsks) {
    EXPECT_EQ(GameProcess({"--frames", "30"}).WaitForEnd(), 0);
    Path saves = folders.data / "other";
    GameProcess player({"--data", saves});
    WaitForStart(player, saves);
    // Without a request the program goes on running, so the end that follows is the answer to
    // AskToQuit.
    EXPECT_FALSE(player.WaitForEnd(0.5));
    player.AskToQuit();
    EXPECT_EQ(player.WaitForEnd(), 0);
}

TEST_F(GameTest, TheStatusSaysWhetherTheProgramDidWhatWasAsked) {
    EXPECT_EQ(GameProcess({"--help"}).WaitForEnd(60), 0);
    EXPECT_EQ(GameProcess({"--scene", "Nope"}).WaitForEnd(60), 1);
    EXPECT_EQ(GameProcess({"--template", "Nope"}).WaitForEnd(60), 1);
}

TEST_F(GameTest, TwoProgramsNeverShareTheirSaves) {
    Path saves = folders.data / "shared";
    GameProcess first({"--data", saves});
    WaitForStart(first, saves);
    const Path unfinished = saves / "reminders.json.4711.new"; // that it may be writing just now
    // Each of these misses the pattern of an unfinished file in one respect: no number, a number
    // with a letter, no dot before the number, something after ".new", or the pattern in the
    // folder's name instead of the file's.
    const std::vector<std::string> others = {"a.new", "a.7b.new", "a7.new", "a.7.new.txt", "folder.7.new/a"};
    for (const std::string& name : others) ASSERT_TRUE(WriteText(saves / name, ""));
    ASSERT_TRUE(WriteText(unfinished, ""));
    // While the first program holds the folder, a second one must give up with status 1 and leave
    // the unfinished file alone, as its writer still lives.
    EXPECT_EQ(GameProcess({"--data", saves, "--frames", "1"}).WaitForEnd(60), 1);
    EXPECT_TRUE(Exists(unfinished));
    first.AskToQuit();
    EXPECT_EQ(first.WaitForEnd(60), 0);
    // Now nobody holds the folder: the start succeeds and clears away the unfinished file, but
    // none of the similar names.
    EXPECT_EQ(GameProcess({"--data", saves, "--frames", "1"}).WaitForEnd(60), 0);
    EXPECT_FALSE(Exists(unfinished));
    for (const std::string& name : others) EXPECT_TRUE(Exists(saves / name)) << name;
}

} // namespace
