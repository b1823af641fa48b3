/*
 * Names the host that was not found and passes the player's choice on to MultiplayerModule.
 */
#include "game/multiplayer/windows/NoInternetWindow.h"

#include "engine/net/Network.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(NoInternetWindow) {
    c.Base<BackgroundScreenshotWindow, Nembrio::UI::IBackRequestHandler>().FIELD(explanation);
    c.METHOD(TryConnect).METHOD(PlayOffline);
}

void NoInternetWindow::OnWillShow() {
    BackgroundScreenshotWindow::OnWillShow();
    explanation->SetText("room.notFoundText", MultiplayerModule::HostName());
}

void NoInternetWindow::TryConnect() {
    // If either check fails, nothing happens here and the window stays, so he can try again or
    // play alone.
    if (network.IsConnected() && MultiplayerModule::HasInternet()) MultiplayerModule::Connect();
}

void NoInternetWindow::PlayOffline() {
    MultiplayerModule::PlayOffline();
}

} // namespace Lotmark::Multiplayer
