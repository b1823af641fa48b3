#include "pluginmanager/partners/SimulatedPlatform.h"

#include "engine/device/Preferences.h"
#include "pluginmanager/partners/Documents.h"
#include "pluginmanager/partners/People.h"
#include "pluginmanager/partners/Questions.h"

namespace partners {

using namespace engine;

namespace {

constexpr const char* hasAgreed = "partners.gameServices"; // in the preferences

} // namespace

SimulatedPlatform& SimulatedPlatform::Get() {
    static SimulatedPlatform& platform = *new SimulatedPlatform;
    return platform;
}

SimulatedPlatform::SimulatedPlatform() : SimulatedPartner("SocialPlatform") {
    for (const Person& person : Person::All())
        for (const auto& [board, result] : person.results) boards.insert(board);
    for (const JsonValue& entry : ReadDocument("achievements.json")["achievements"].Items())
        achievements.insert(entry["id"].Text());
}

Answer<bool> SimulatedPlatform::SignIn() {
    Note("SignIn");
    if (preferences.GetInt(hasAgreed) == 1) return LocalPlatform::SignIn();
    Answer<bool> signedIn;
    Answer<bool> agreed = outcome == Outcome::Ask ? AskPlayer("partners.gameServices")
                                                  : Answer<bool>::Given(outcome == Outcome::Accepted);
    agreed.Then([this, signedIn](const Answer<bool>& given) {
        if (given.Value()) {
            preferences.SetInt(hasAgreed, 1);
            LocalPlatform::SignIn();
        }
        signedIn.Give(given.Value());
    });
    return signedIn;
}

void SimulatedPlatform::SignOut() {
    Note("SignOut");
    preferences.Delete(hasAgreed);
    LocalPlatform::SignOut();
}

std::string SimulatedPlatform::PlayerId() {
    return playerId.empty() ? LocalPlatform::PlayerId() : playerId;
}

std::string SimulatedPlatform::PlayerName() {
    return playerName.empty() ? Person::Player().name : playerName;
}

Answer<bool> SimulatedPlatform::ReportScore(std::int64_t score, std::string board) {
    Note("ReportScore", static_cast<double>(score), board);
    return boards.contains(board) ? LocalPlatform::ReportScore(score, board) : Answer<bool>::Given(false);
}

Answer<bool> SimulatedPlatform::ReportProgress(std::string achievement, double percent) {
    Note("ReportProgress", achievement, percent);
    return achievements.contains(achievement) ? LocalPlatform::ReportProgress(achievement, percent)
                                              : Answer<bool>::Given(false);
}

Answer<bool> SimulatedPlatform::AddSteps(std::string achievement, int steps) {
    Note("AddSteps", achievement, steps);
    return achievements.contains(achievement) ? LocalPlatform::AddSteps(achievement, steps)
                                              : Answer<bool>::Given(false);
}

} // namespace partners
