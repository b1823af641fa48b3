#pragma once

#include "engine/base/Vector2.h"
#include "engine/render/Sprite.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace partners {

inline constexpr std::string_view studio = "Olvex"; // that makes the promoted games

// One of the made-up games that all partners advertise: a folder of content/Partners/Games. Its name and its
// sentence are the texts "partnerGames.ID.name" and "partnerGames.ID.sentence".
struct PromotedGame {
    static std::span<const PromotedGame> All(); // by their ids
    static const PromotedGame* Find(std::string_view id);
    static const PromotedGame& Next(); // each in turn, so that everybody sees all of them

    std::string Name() const;
    std::string Sentence() const;
    engine::Ref<engine::Sprite> Picture(std::string_view name) const; // "icon", "strip", "16x9"
    // The one whose shape comes nearest to this screen's.
    engine::Ref<engine::Sprite> PictureFor(engine::Vector2 screen) const;

    std::string id;   // as in a store
    float rating = 0; // stars, of 5
};

} // namespace partners
