#pragma once

#include "engine/online/RoomClient.h"
#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Multiplayer {

// Tells a player whether his room's server answers, and how many others play there. Without a server's
// address it shows nothing.
class RoomLookout final : public engine::Component {
    DESCRIBED(RoomLookout)

public:
    engine::Handle<Nembrio::UI::Label> label;
    bool showsOnlyPlayers = false; // nothing until somebody is there

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { client.Disconnect(); }
    void OnFrame() override;

private:
    void Knock();
    void ShowPlayers(int players);
    void ShowFailure(engine::online::Cause cause);
    void Show(const char* textKey, const std::string& parameter = {}, bool isAboutPlayers = false);

    engine::online::RoomClient client;
    double nextLook = 0; // real time
};

} // namespace Lotmark::Multiplayer
