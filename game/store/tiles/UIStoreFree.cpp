/*
 * Hands out free offers once a video has been watched and counts each gift as taken. The base's
 * BuyItem calls Take while the offer is available; Take asks StoreUtils for a video and passes one
 * callback for success and one for failure. Success ends in Reward, and so does
 * HandleVideoFinished for a video started elsewhere. Reward calls the virtual Give, which adds a
 * currency or, in the part tile, fetches a part.
 */
#include "game/store/tiles/UIStoreFree.h"

#include "engine/base/Number.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/progression/crates/GenericItem.h"
#include "game/progression/crates/UILootOpenWindow.h"
#include "game/progression/crates/drops/DropLootCrates.h"
#include "game/store/StoreOfferedItems.h"
#include "game/store/StoreUtils.h"
#include "game/ui/windows/UIPopup.h"

namespace Shop {

using namespace engine;
using Lotmark::Multiplayer::MultiplayerUtils;

DESCRIBE(UIStoreFree) {
    c.Base<UIStoreLimitedItem>().FIELD(rewardCurrency);
}
DESCRIBE(UIStoreFreePart) {
    c.Base<UIStoreFree>().FIELD(reward);
}

void UIStoreFree::DisplayItemName() {
    itemNameLabel->SetText(GetItemName(), ToText(Offer()->offeredAmount));
}

void UIStoreFree::Take() {
    if (StoreUtils::IsBuyingForVideo()) return;
    // The lambda holds its own reference, so the offer that is paid out and counted is the one the
    // video was started for.
    auto reward = [this, gift = Offer()] { Reward(gift); }; // a renewal may refill the tile meanwhile
    if (!StoreUtils::TryBuyingForVideo(Lotmark::DropLootCrates::GetVideoVariantKey(), {this, reward},
                                       &HandleVideoFailed))
        return ShowNoVideo();
    MultiplayerUtils::ChangeReconnectText("Processing rewards");
}

void UIStoreFree::HandleVideoFinished(const std::string&,
                                      Nembrio::Advertisements::VideoPlaybackResult result) {
    if (result == Nembrio::Advertisements::VideoPlaybackResult::Finished) Reward(Offer());
}

void UIStoreFree::HandleVideoFailed() {
    MultiplayerUtils::ChangeReconnectText("Cancelling request");
}

// Give and CountTaken work on the gift, but the tile is filled from Offer(), which may be a newer
// one. Filling comes last so that the grey state is worked out after the count.
void UIStoreFree::Reward(const Ref<OfferedItem>& gift) {
    Give(*gift);
    StoreOfferedItems::CountTaken(*gift);
    FillItemPanel(Offer());
}

void UIStoreFree::Give(const OfferedItem& gift) {
    Core::Store()->AddCurrency(rewardCurrency, gift.offeredAmount);
    Core::Audio()->Play("coins");
}

void UIStoreFree::ShowNoVideo() const {
    StoreUtils::ShowNoVideoPopup();
    if (itemImage) Lotmark::UIPopup::Image().SetSprite(itemImage->GetSprite());
}

void UIStoreFreePart::Give(const OfferedItem& gift) {
    auto part = Make<Lotmark::LootItem>();
    // Without a reward the type keeps the default of a new LootItem.
    if (reward) part->type = reward->type;
    part->rarity = "Common";
    part->amount = int(gift.offeredAmount);
    StoreOfferedItems::GetFreePart(*part);
    Lotmark::UILootOpenWindow::ShowItems({{part, part->amount}}, "");
}

} // namespace Shop
