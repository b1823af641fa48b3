#pragma once

#include "framework/plugins/adverts/IVideos.h"
#include "game/store/tiles/UIStoreLimitedItem.h"

namespace Lotmark {
class LootItem;
}

namespace Shop {

// A gift of a currency, given after a video.
class UIStoreFree : public UIStoreLimitedItem {
    DESCRIBED(UIStoreFree)

public:
    std::string rewardCurrency;

    // For a video that somebody else has started.
    void HandleVideoFinished(const std::string& videoKey,
                             Nembrio::Advertisements::VideoPlaybackResult result);

protected:
    virtual void Give(const OfferedItem& gift);

private:
    void DisplayItemName() override;
    void Take() override;
    void Reward(const engine::Ref<OfferedItem>& gift);
    static void HandleVideoFailed();
    void ShowNoVideo() const;
};

// A gift of a part that is drawn by chance.
class UIStoreFreePart final : public UIStoreFree {
    DESCRIBED(UIStoreFreePart)

public:
    engine::Ref<Lotmark::LootItem> reward; // its type says what is drawn; none: a part for crafting

private:
    void Give(const OfferedItem& gift) override;
};

} // namespace Shop
