/*
 * Carries the news about another player's crate from the sender's data to the labels that draw it.
 */
#include "game/progression/crates/drops/DropBoxMessage.h"

#include "game/player/profile/NetworkingPlayerExtension.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DropBoxMessage) {
    c.Base<MessageLabel>().FIELD(playerName).FIELD(lootBoxLabel);
}

DropBoxMessageBase::DropBoxMessageBase(const RoomPlayer& player, std::string textKey, std::string crateID)
    : PlayerName(Multiplayer::NetworkingPlayerExtension::PlayerName(player)), LootBox(std::move(crateID)) {
    SetText(std::move(textKey));
}

void DropBoxMessage::ApplyMessage(const Ref<MessageBase>& message) {
    MessageLabel::ApplyMessage(message);
    Ref<DropBoxMessageBase> news = As<DropBoxMessageBase>(message);
    // A message of another type gets only the base class's drawing.
    if (!news) return;
    if (playerName) playerName->SetTextDirectly(news->PlayerName);
    if (!lootBoxLabel) return;
    // Switched both ways, so a name shown for one message doesn't stay for the next that has none.
    lootBoxLabel->Object().SetActive(!news->LootBox.empty());
    if (!news->LootBox.empty()) lootBoxLabel->SetText(news->LootBox);
}

} // namespace Lotmark
