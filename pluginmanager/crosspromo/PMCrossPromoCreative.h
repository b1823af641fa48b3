#pragma once

#include "engine/base/IntVector2.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Vector2.h"

#include <optional>

namespace PM {

// Where promoted games are shown.
enum class PromotionKind { Interstitial, Banner, ScreenAd, Video, InterstitialVideo };

// The numbers are those of a campaign's document.
enum class PMCrossPromoCreativeType : std::int32_t { Fullscreen = 1, Rect = 2, Banner = 3, ScreenAd = 4 };
enum class PMCrossPromoCreativeAlignment : std::int32_t { Center = 1, Left = 2, Right = 3 };

// One creative of a promoted game, with the address of the picture that fits the screen.
struct PMCrossPromoCreative {
    std::string id; // its place among the game's creatives, from "1" on
    PMCrossPromoCreativeType type = PMCrossPromoCreativeType::Fullscreen;
    float chance = 1;
    std::string link;
    // Of a screen ad:
    engine::Vector2 position; // shares of the screen; its alignment places it
    float screenAdHeight = 0; // share of the screen's height
    PMCrossPromoCreativeAlignment alignment = PMCrossPromoCreativeAlignment::Center;

    PromotionKind Kind() const;
};

// A creative as its document lists it: the same picture in several sizes. Which of them is taken depends on
// the screen as it is when it is asked for.
class CreativeRow {
public:
    // None when the row is of no known type; throws when something in it can't be read.
    static std::optional<CreativeRow> Read(const engine::JsonValue& row, std::size_t place,
                                           const std::string& imageDomain);

    std::optional<PMCrossPromoCreative> For(engine::IntVector2 screen) const; // none when no picture fits

private:
    struct Picture {
        float ratio = 0; // its height divided by its width
        float width = 0; // pixels
        float height = 0;
        std::string link;
    };

    const Picture* ChooseFullscreen(engine::Vector2 screen) const;
    const Picture* ChooseNearest(engine::Vector2 screen, float ratio, bool keepsOrientation) const;
    const Picture* ChooseScreenAd(engine::Vector2 screen) const;

    PMCrossPromoCreative creative;
    std::vector<Picture> pictures;
};

// The element of a list at a place; throws when it is no list or too short.
const engine::JsonValue& ElementOf(const engine::JsonValue& list, std::size_t place);
float NumberOf(const engine::JsonValue& list, std::size_t place); // also one written as a text; or throws

} // namespace PM
