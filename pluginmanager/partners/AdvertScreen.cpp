#include "pluginmanager/partners/AdvertScreen.h"

#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/scene/Application.h"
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
    SparePresses();
    PartnerScreen::OnOpened();
    Root().FindBelow("Kind")->Get<Label>()->SetParameter(0, advert.network);
    close = SetButton(Root().FindBelow("Close"), [this] { Close(); });
    leave = SetButton(Root().FindBelow("Leave"), [this] { Close(); });
    look = SetButton(Root().FindBelow("Look"), [this] { Click(); });
    SetButton(Root().FindBelow("Picture"), [this] { Click(); });
    lastFrame = Clock::RealTime();
    ShowTime();
    // Who has seen a video to its end has earned his reward, also when he closes the whole game then.
    leaving = application.quitting.Add([this] {
        if (advert.videoSeconds > 0 && IsOver() && advert.closed) std::exchange(advert.closed, nullptr)(true);
    });
    if (advert.opened) advert.opened();
}

void AdvertScreen::OnFrame() {
    if (wasVisited || EscapeWasTyped()) return Close();
    constexpr double longestFrame = 0.1; // while something lies over it, its time stands
    double now = Clock::RealTime();
    seenSeconds += std::min(now - std::exchange(lastFrame, now), longestFrame);
    zoom = 1 + zoomPerSecond * static_cast<float>(std::min(seenSeconds, advert.videoSeconds));
    PartnerScreen::OnFrame();
    ShowTime();
    // With keys and gamepad the cross comes first, so that nobody opens a store by accident.
    KeepSelected(IsOver() ? close : leave);
}

void AdvertScreen::ShowTime() {
    bool isOver = IsOver();
    close->Object().SetActive(isOver);
    look->Object().SetActive(isOver);
    leave->Object().SetActive(!isOver);
    Handle<SceneObject> time = Root().FindBelow("Time");
    time->SetActive(!isOver);
    if (!isOver)
        time->GetBelow<Label>()->SetContent(static_cast<int>(std::ceil(advert.videoSeconds - seenSeconds)));
}

void AdvertScreen::Click() {
    if (advert.clicked) advert.clicked();
    if (!advert.opensStore) return Close();
    Device::Get<Apps>().OpenAddress("market://details?id=" + game.id);
    if (advert.videoSeconds > 0) return; // it goes on afterwards
    Post([self = shared_from_this(), this, root = Handle<SceneObject>(&Root())] {
        if (root) root->SetActive(false); // the store lies over it by now
        wasVisited = true;
    });
}

void AdvertScreen::OnClosed() {
    Post([closed = advert.closed, wasSeen = IsOver()] {
        if (closed) closed(wasSeen);
    });
}

} // namespace partners
