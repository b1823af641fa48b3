/*
 * Keeps scores and achievements of a single player in a JSON file and shows them as plain alerts.
 * The file is read once at the start; after that the results in memory count, and each accepted
 * report changes them and writes the whole file through Keep. Reports are refused with false until
 * SignIn was called, and the sign-in itself is not stored, so each start begins signed out.
 */
#include "engine/device/LocalPlatform.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Dialogs.h"
#include "engine/device/Machine.h"

namespace engine {

namespace {

Path ResultsFile() {
    return folders.data / "results.json";
}

// A score, or how far an achievement has come.
std::string ResultInWords(const JsonValue& result) {
    // Steps win over percent when an achievement has both. A score is a plain value and falls
    // through to the last line, where "-" stands for a board without a score.
    if (result.Has("steps")) return result["steps"].Text();
    if (result.Has("percent")) return Format("{0:0} %", result["percent"].Number());
    return result.IsNone() ? "-" : result.Text();
}

void ShowResults(const char* title, const JsonValue& list) {
    std::string text;
    for (const auto& [name, value] : list.Members()) text += name + ": " + ResultInWords(value) + "\n";
    // Asks Device for the dialogs, so a replacement put there by a test gets these alerts too.
    Device::Get<Dialogs>().Alert(title, text.empty() ? "Nothing yet" : text, {"OK"});
}

} // namespace

SocialPlatform& SocialPlatform::StandIn() {
    static SocialPlatform& platform = *new LocalPlatform;
    return platform;
}

LocalPlatform::LocalPlatform() {
    try {
        // A missing file reads as an empty object, so the first start logs no error.
        results = JsonValue::Read(ReadText(ResultsFile()).value_or("{}"));
    } catch (const JsonError& error) {
        LogError(std::string("The stored results cannot be read: ") + error.what());
    }
}

Answer<bool> LocalPlatform::SignIn() {
    isSignedIn = true;
    return Answer<bool>::Given(true);
}

std::string LocalPlatform::PlayerId() {
    return Device::Get<Machine>().InstallationId();
}

Answer<bool> LocalPlatform::ReportScore(std::int64_t score, std::string board) {
    if (!isSignedIn) return Answer<bool>::Given(false);
    JsonValue boards = results["boards"];
    // Only a better score replaces the old one: with 500 stored, 300 changes nothing. The file is
    // written either way, and the answer tells whether that worked, not whether it was a record.
    if (!boards.Has(board) || boards[board].Integer() < score) boards.Set(board, score);
    return Keep("boards", std::move(boards));
}

Answer<bool> LocalPlatform::ReportProgress(std::string achievement, double percent) {
    JsonValue record = results["achievements"][achievement];
    // Progress never goes back: 25 after 40 leaves 40.
    record.Set("percent", std::max(percent, record["percent"].Number()));
    return KeepAchievement(achievement, std::move(record));
}

Answer<bool> LocalPlatform::AddSteps(std::string achievement, int steps) {
    JsonValue record = results["achievements"][achievement];
    // Steps add up, unlike percent: 3 and then 2 make 5. The sign-in is checked in
    // KeepAchievement.
    record.Set("steps", record["steps"].Integer() + steps);
    return KeepAchievement(achievement, std::move(record));
}

void LocalPlatform::ShowLeaderboards() {
    ShowResults("Leaderboards", results["boards"]);
}

void LocalPlatform::ShowLeaderboard(std::string board) {
    // Wrapped in an object with one member, because ShowResults lists members.
    ShowResults("Leaderboard", JsonValue::Object({{board, results["boards"][board]}}));
}

void LocalPlatform::ShowAchievements() {
    ShowResults("Achievements", results["achievements"]);
}

Answer<bool> LocalPlatform::KeepAchievement(const std::string& achievement, JsonValue record) {
    if (!isSignedIn) return Answer<bool>::Given(false);
    JsonValue all = results["achievements"];
    all.Set(achievement, std::move(record));
    return Keep("achievements", std::move(all));
}

Answer<bool> LocalPlatform::Keep(const char* part, JsonValue value) {
    // Memory changes first, so a result still counts for this run when the file can't be written
    // and the answer is false.
    results.Set(part, std::move(value));
    return Answer<bool>::Given(static_cast<bool>(WriteText(ResultsFile(), results.Write())));
}

} // namespace engine
