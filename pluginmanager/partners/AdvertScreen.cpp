#include "pluginmanager/partners/AdvertScreen.h"

#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "framework/ui/localization/Label.h"

namespace partners {

using namespace engine;
using Nembrio::UI::Label;

namespace {

constexpr float zoomPerSecond = 0.006f; // of a video's picture

const PromotedGame& GameOf(const Advert& advert) {
    return advert.game ? *advert.game : PromotedGame::Next();
}

} // namespace

AdvertScreen::AdvertScreen(Advert advert)
    : PartnerScreen("Partners/Screens/Advert", GameOf(advert), advert.pausesGame), advert(std::move(advert)) {
}

void AdvertScreen::OnOpened() {
    PartnerScreen::OnOpened();
    Root().FindBelow("Simulated")->GetBelow<Label>()->SetParameter(0, advert.network);
    close = SetButton(Root().FindBelow("Close"), [this] { Close(); });
    leave = SetButton(Root().FindBelow("Leave"), [this] { Close(); });
    SetButton(Root().FindBelow("Look"), [this] { Click(); });
    SetButton(Root().FindBelow("Picture"), [this] { Click(); });
    if (IsUpright()) // there is no room for it beside the texts
        Root().FindBelow("Look")->SetParent(Root().FindBelow("Card"), false);
    lastFrame = Clock::RealTime();
    ShowTime();
    if (advert.opened) advert.opened();
}

void AdvertScreen::OnFrame() {
    if (leavesStore || EscapeWasTyped()) return Close();
    constexpr double longestFrame = 0.1; // while something lies over it, its time stands
    double now = Clock::RealTime();
    seenSeconds += std::min(now - std::exchange(lastFrame, now), longestFrame);
    if (advert.videoSeconds > 0) zoom = 1 + zoomPerSecond * static_cast<float>(seenSeconds);
    PartnerScreen::OnFrame();
    ShowTime();
    // With keys and gamepad the cross comes first, so that nobody opens a store by accident.
    KeepSelected(IsOver() ? close : leave);
}

void AdvertScreen::ShowTime() {
    bool isOver = IsOver();
    close->Object().SetActive(isOver);
    leave->Object().SetActive(!isOver);
    Handle<SceneObject> time = Root().FindBelow("Time");
    time->SetActive(!isOver);
    int seconds = static_cast<int>(std::ceil(advert.videoSeconds - seenSeconds));
    time->GetBelow<Label>()->SetParameter(0, std::to_string(seconds));
}

void AdvertScreen::Click() {
    if (advert.clicked) advert.clicked();
    if (!advert.opensStore) return Close();
    leavesStore = advert.videoSeconds == 0;
    Device::Get<Apps>().OpenAddress("market://details?id=" + game.id);
}

void AdvertScreen::OnClosed() {
    Post([closed = advert.closed, wasSeen = IsOver()] {
        if (closed) closed(wasSeen);
    });
}

} // namespace partners
