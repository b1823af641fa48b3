/*
 * Fills the record with a mix of medals, then photographs three offers, the map, a lost result and
 * a rushed win. Give writes completion counts straight into the data of a mission and its
 * challenges, and Take pictures the current screen once per language. The offers and the map come
 * before the mission is played, since a result may change the record they show.
 */
#include "framework/core/services/ILocalizationService.h"
#include "framework/missions/ChallengeBase.h"
#include "game/missions/ui/MissionFacts.h"
#include "tests/app/career/CareerTest.h"

namespace Lotmark {

namespace {

using namespace engine;

// Saved as build/play/pictures/medals: offer and map of a player with mixed medals, and two results.
class LongMedalPictures : public CareerTest {
protected:
    void Take(const std::string& name) {
        // English comes last, so the steps after a call go on in English.
        for (const char* language : {"Russian", "Arabic", "English"}) {
            Core::Localization()->SetActiveLanguage(language);
            player.Wait(0.5);
            player.Picture(Format("medals/{0}-{1}", name, language));
        }
    }
    // The first medal is the mission's own and the others go to its challenges in order. With 2,
    // the mission and its first challenge get a count of 1, and further challenges get 0.
    static void Give(const std::string& id, int medals) {
        Mission(id).GetData().completionCount = medals > 0;
        for (const auto& challenge : MissionFacts::Challenges(Mission(id)))
            challenge->GetData().completionCount = --medals > 0;
    }
};

TEST_F(LongMedalPictures, OfferMapAndResults) {
    ArriveAt({"first-fare", "taxi"});
    // The medals run 2, 3, 1 and again 2, 3, 1, so the three amounts appear twice on the map.
    for (int medals = 1; const char* id : {"bakery-run", "kerbside", "letters", "cones", "ring-race", "eggs"})
        Give(id, medals++ % 3 + 1);
    GameplayState::LoadLevel("level00"); // as after a win, or the marks on the map stay as they were
    WaitForLevel();
    for (const char* id : {"bakery-run", "letters", "first-fare"}) {
        OpenPanel(id);
        player.Wait(1);
        Take(std::string("offer-") + id);
        player.Back();
        player.Wait(1);
    }
    player.Tap("Map");
    player.Wait(1);
    player.Hold("MapZoomOut", 0.5);
    player.Wait(1);
    Take("map");
    player.Back();
    player.Wait(1);
    StartMission("bakery-run");
    SetClock(140);
    // The run can end outright or halt at the offer to rewind. In the second case the mission is
    // still started, and Back has to decline the offer before a result can come.
    player.WaitUntil("the end",
                     [&] { return !Mission("bakery-run").IsStarted() || Shows("UITimeRewindHud"); });
    player.Wait(1);
    if (Mission("bakery-run").IsStarted()) player.Back();
    WaitForResult();
    player.Wait(2);
    Take("lost");
    player.Press("Retry");
    WaitForGreen();
    EmptyTheStreets("bakery-run");
    Win(player, driver, Pace::Rushing);
    WaitForResult();
    player.Wait(2);
    Take("rushed");
}

} // namespace

} // namespace Lotmark
