/*
 * Does one random thing to a running game that the player has not asked for, and returns a
 * sentence saying what it was. Strike picks a function from a table; they share one signature, so
 * some leave the player or the random source unused. The draws come from the caller's Random, so
 * its seed decides which stroke falls and how hard.
 */
#include "tests/app/endurance/Fate.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/input/DeviceEvents.h"
#include "engine/render/Picture.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/ILanguage.h"
#include "game/common/performance/PerformanceConfigNode.h"

namespace Lotmark {

using namespace engine;

namespace {

std::string ResizeWindow(Player&, Random& chance) {
    constexpr std::pair<int, int> sizes[] = {
        {1280, 720}, {1024, 768}, {2560, 1080}, {1920, 1200}, {800, 600}};
    auto [width, height] = sizes[std::size_t(chance.Range(0, int(std::size(sizes))))];
    Screen::SetResolution(width, height, false);
    return Format("the window measures {0} x {1}", width, height);
}

std::string MinimizeWindow(Player& player, Random& chance) {
    // Kept for the way back, so that Resume is called exactly when Pause was, even if the setting
    // changes during the steps between.
    const bool pauses = !application.playsOnMinimized;
    Picture::isMinimized = true;
    DeviceEvents::FocusLost();
    application.SetFocus(false);
    if (pauses) application.Pause();
    player.Step(chance.Range(1, 100));
    Picture::isMinimized = false;
    if (pauses) application.Resume();
    application.SetFocus(true);
    return "the window was minimised";
}

std::string LoseGamepad(Player&, Random&) {
    DeviceEvents::GamepadGone();
    return "the gamepad has gone";
}

std::string Stall(Player&, Random& chance) {
    const float seconds = chance.Range(0.1f, 3.f);
    // The whole time goes into one call, unlike the many small steps of a minimised window.
    Frame::Run(seconds);
    return Format("the machine stood still for {0:F1} s", seconds);
}

std::string SetClock(Player&, Random& chance) {
    // Counted from the present clock, so several strokes add up. It may go back by up to 2 h or
    // pass midnight: 26 h from 23:00 lands on 01:00 two days later.
    const float hours = chance.Range(-2.f, 26.f);
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(hours));
    return Format("the clock was set by {0:F1} h", hours);
}

std::string ChooseLanguage(Player&, Random& chance) {
    const auto& languages = Core::Localization()->GetAllLanguages();
    // Range leaves out its upper end, so the size itself is never drawn. The language already
    // active may come up again.
    const auto& language = languages[std::size_t(chance.Range(0, int(languages.size())))];
    Core::Localization()->SetActiveLanguage(language);
    return "the language is " + language->Name();
}

std::string ChooseQuality(Player&, Random& chance) {
    const std::vector<std::string> tiers = Quality::Names();
    const std::string& tier = tiers[std::size_t(chance.Range(0, int(tiers.size())))];
    Performance::PerformanceConfigNode::SetTier(tier);
    return "the quality is " + tier;
}

} // namespace

std::string Fate::Strike(Player& player, Random& chance) {
    // Each entry has the same chance, one in seven. A new stroke needs only its entry here, but it
    // changes what a given seed brings.
    constexpr std::string (*strokes[])(Player&, Random&) = {ResizeWindow, MinimizeWindow, LoseGamepad,  Stall,
                                                            SetClock,     ChooseLanguage, ChooseQuality};
    return strokes[chance.Range(0, int(std::size(strokes)))](player, chance);
}

} // namespace Lotmark
