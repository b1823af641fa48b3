/*
 * Puts a consent and a check of ids before LocalPlatform, which does the rest of the work with
 * sign-ins and results. SignIn waits for its time, then Ask looks for a stored consent, next at
 * the outcome, and last asks the player. The consent lies in the preferences until SignOut deletes
 * it. Calls are noted before anything is checked, so refused ones appear in the list too.
 */
#include "pluginmanager/partners/SimulatedPlatform.h"

#include "engine/device/Preferences.h"
#include "framework/ui/localization/Translation.h"
#include "pluginmanager/partners/Achievement.h"
#include "pluginmanager/partners/AchievementsScreen.h"
#include "pluginmanager/partners/BoardsScreen.h"
#include "pluginmanager/partners/Question.h"

namespace partners {

using namespace engine;
using Nembrio::Localization::Translate;

namespace {

constexpr const char* hasAgreed = "partners.gameServices"; // in the preferences

// Compares the id with those in T::All() one by one; the match must be exact.
template <class T>
bool IsKnown(const std::string& id) {
    return std::ranges::find(T::All(), id, &T::id) != T::All().end();
}

} // namespace

SimulatedPlatform& SimulatedPlatform::Get() {
    // Created at the first call, which also enters it in the list of partners, and never
    // destroyed.
    static SimulatedPlatform& platform = *new SimulatedPlatform;
    return platform;
}

Answer<bool> SimulatedPlatform::SignIn() {
    Note("SignIn");
    // Its copies in the lambdas stand for the same answer, so Give reaches whoever holds the
    // returned one.
    Answer<bool> signedIn;
    InItsTime([this, signedIn] {
        Ask().Then([this, signedIn](const Answer<bool>& given) {
            // Only a yes is stored. After a no the next SignIn asks again.
            if (given.Value()) {
                preferences.SetInt(hasAgreed, 1);
                LocalPlatform::SignIn();
            }
            signedIn.Give(given.Value());
        });
    });
    return signedIn;
}

Answer<bool> SimulatedPlatform::Ask() {
    // The stored consent comes before the outcome: with 1 stored, even Declined gives true until
    // SignOut.
    if (preferences.GetInt(hasAgreed) == 1) return Answer<bool>::Given(true);
    if (outcome != Outcome::Ask) return Answer<bool>::Given(outcome == Outcome::Accepted);
    Question question;
    question.partner = "partners.gameServices.title";
    question.picture = "content:" + Person::Player().Face();
    question.name = PlayerName();
    question.text = Translate("partners.gameServices.text", true);
    question.yes = "partners.gameServices.yes";
    return AskPlayer(std::move(question));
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
    // As a double, because no overload of InWords takes 64-bit integers. Beyond 2^53 the note may
    // be rounded, while LocalPlatform still gets the exact score.
    Note("ReportScore", static_cast<double>(score), board);
    return IsKnown<Board>(board) ? LocalPlatform::ReportScore(score, board) : Answer<bool>::Given(false);
}

Answer<bool> SimulatedPlatform::ReportProgress(std::string achievement, double percent) {
    Note("ReportProgress", achievement, percent);
    return IsKnown<Achievement>(achievement) ? LocalPlatform::ReportProgress(achievement, percent)
                                             : Answer<bool>::Given(false);
}

Answer<bool> SimulatedPlatform::AddSteps(std::string achievement, int steps) {
    Note("AddSteps", achievement, steps);
    return IsKnown<Achievement>(achievement) ? LocalPlatform::AddSteps(achievement, steps)
                                             : Answer<bool>::Given(false);
}

void SimulatedPlatform::ShowLeaderboard(std::string board) {
    Note("ShowLeaderboard", board);
    OutsideScreen::Show(std::make_shared<BoardsScreen>(Results()["boards"], std::move(board)));
}

void SimulatedPlatform::ShowAchievements() {
    Note("ShowAchievements");
    OutsideScreen::Show(std::make_shared<AchievementsScreen>(Results()["achievements"]));
}

} // namespace partners
