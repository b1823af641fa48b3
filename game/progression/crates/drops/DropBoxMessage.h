#pragma once

#include "game/player/profile/RoomPlayer.h"
#include "game/ui/messages/MessageLabel.h"

namespace Lotmark {

// The news that another player has had crates dropped, or has claimed one.
class DropBoxMessageBase final : public MessageBase {
public:
    DropBoxMessageBase(const RoomPlayer& player, std::string textKey, std::string crateID);

    std::string PlayerName;
    std::string LootBox; // the key of the crate's name; may be empty
};

// Draws a DropBoxMessageBase.
class DropBoxMessage final : public MessageLabel {
    DESCRIBED(DropBoxMessage)

public:
    engine::Handle<Nembrio::UI::Label> playerName, lootBoxLabel; // each may be none

protected:
    void ApplyMessage(const engine::Ref<MessageBase>& message) override;
};

} // namespace Lotmark
