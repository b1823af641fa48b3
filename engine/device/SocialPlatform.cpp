/*
 * Keeps scores and achievements for a single local player in one JSON document, held in memory and
 * written out again after each accepted report. ReportScore merges its value into the boards,
 * ReportProgress and AddSteps go through KeepAchievement, and both routes end in Keep, which
 * stores the part and writes the file. Reports answer false until SignIn has been called. The Show
 * methods read the same document, signed in or not, and list it in an alert.
 */
#include "engine/device/SocialPlatform.h"

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Dialogs.h"
#include "engine/device/Machine.h"

namespace engine {

namespace {

// One player on one machine. The results are an object of boards with their best score, and one of
// achievements with percent and steps.
class LocalPlatform : public SocialPlatform {
public:
    LocalPlatform() {
        try {
            // A file that cannot be read counts as an empty object, so a first start is not an
            // error. Only text that fails to parse ends in the log, and results then keeps its
            // default value.
            results = JsonValue::Read(ReadText(File()).value_or("{}"));
        } catch (const JsonError& error) {
            LogError(std::string("The stored results cannot be read: ") + error.what());
        }
    }

    Answer<bool> SignIn() override {
        isSignedIn = true;
        return Answer<bool>::Given(true);
    }
    void SignOut() override { isSignedIn = false; }
    bool IsSignedIn() override { return isSignedIn; }
    std::string PlayerId() override { return Device::Get<Machine>().InstallationId(); }
    std::string PlayerName() override { return "Player"; }

    Answer<bool> ReportScore(std::int64_t score, std::string board) override {
        if (!isSignedIn) return Answer<bool>::Given(false);
        JsonValue boards = results["boards"];
        // The Has test lets a first score in even when it is 0 or negative. With 50 stored, a
        // report of 40 leaves 50, and the file is still written.
        if (!boards.Has(board) || boards[board].Integer() < score) boards.Set(board, score);
        return Keep("boards", std::move(boards));
    }
    Answer<bool> ReportProgress(std::string achievement, double percent) override {
        JsonValue record = results["achievements"][achievement];
        // Progress never goes back: with 40 stored, a report of 25 keeps 40. The record is read
        // first and stored whole, so its steps survive.
        record.Set("percent", std::max(percent, record["percent"].Number()));
        return KeepAchievement(achievement, std::move(record));
    }
    Answer<bool> AddSteps(std::string achievement, int steps) override {
        JsonValue record = results["achievements"][achievement];
        record.Set("steps", record["steps"].Integer() + steps);
        return KeepAchievement(achievement, std::move(record));
    }

    void ShowLeaderboards() override { Show("Leaderboards", results["boards"]); }
    void ShowLeaderboard(std::string board) override {
        Show("Leaderboard", JsonValue::Object({{board, results["boards"][board]}}));
    }
    void ShowAchievements() override { Show("Achievements", results["achievements"]); }

private:
    static Path File() { return folders.data / "results.json"; }

    Answer<bool> KeepAchievement(const std::string& achievement, JsonValue record) {
        if (!isSignedIn) return Answer<bool>::Given(false);
        JsonValue all = results["achievements"];
        all.Set(achievement, std::move(record));
        return Keep("achievements", std::move(all));
    }
    Answer<bool> Keep(const char* part, JsonValue value) {
        results.Set(part, std::move(value));
        // The answer is whether the file was written; the value in memory has changed either way.
        return Answer<bool>::Given(static_cast<bool>(WriteText(File(), results.Write())));
    }
    // A score, or how far an achievement has come.
    static std::string InWords(const JsonValue& result) {
        // Steps win over percent when a record has both.
        if (result.Has("steps")) return result["steps"].Text();
        if (result.Has("percent")) return Format("{0:0} %", result["percent"].Number());
        return result.IsNone() ? "-" : result.Text();
    }
    static void Show(const char* title, const JsonValue& list) {
        std::string text;
        for (const auto& [name, value] : list.Members()) text += name + ": " + InWords(value) + "\n";
        Device::Get<Dialogs>().Alert(title, text.empty() ? "Nothing yet" : text, {"OK"});
    }

    bool isSignedIn = false;
    JsonValue results;
};

} // namespace

SocialPlatform& SocialPlatform::StandIn() {
    // Made at the first call and never deleted, so it can still be used while other statics are
    // destroyed.
    static SocialPlatform& platform = *new LocalPlatform;
    return platform;
}

} // namespace engine
