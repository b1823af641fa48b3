/*
 * Collects the promoted games from their content folders on first use and keeps the list until the
 * program ends. Texts and pictures are not stored: their keys and paths are built from the id at
 * each call.
 */
#include "pluginmanager/partners/PromotedGame.h"

#include "engine/base/Files.h"
#include "engine/scene/Resources.h"
#include "framework/ui/localization/Translation.h"
#include "pluginmanager/partners/Documents.h"

namespace partners {

using namespace engine;
using Nembrio::Localization::Translate;

namespace {

struct Shape {
    const char* picture;
    float width;
    float height;
};
constexpr Shape shapes[] = {{"16x9", 16, 9}, {"16x10", 16, 10}, {"4x3", 4, 3},
                            {"9x16", 9, 16}, {"10x16", 10, 16}, {"3x4", 3, 4}};

std::vector<PromotedGame> ReadGames() {
    std::vector<PromotedGame> games;
    for (const std::string& id : folders.ListContent("Partners/Games")) {
        JsonValue entry = ReadDocument("Games/" + id + "/game.json");
        // A folder whose game.json is missing or broken is left out of the list.
        if (!entry.IsNone()) games.push_back({id, static_cast<float>(entry["rating"].Number())});
    }
    return games;
}

} // namespace

std::span<const PromotedGame> PromotedGame::All() {
    static const std::vector<PromotedGame>& games = *new std::vector(ReadGames());
    return games;
}

const PromotedGame* PromotedGame::Find(std::string_view id) {
    auto found = std::ranges::find(All(), id, &PromotedGame::id);
    return found == All().end() ? nullptr : &*found;
}

const PromotedGame& PromotedGame::Next() {
    static std::size_t shown = 0;
    static const PromotedGame& none = *new PromotedGame;
    // With three games the calls give 0, 1, 2 and then 0 again. Without games an empty one is
    // returned, which also avoids a remainder by zero.
    return All().empty() ? none : All()[shown++ % All().size()];
}

std::string PromotedGame::Name() const {
    return Translate("partnerGames." + id + ".name", true);
}

std::string PromotedGame::Sentence() const {
    return Translate("partnerGames." + id + ".sentence", true);
}

Ref<Sprite> PromotedGame::Picture(std::string_view name) const {
    return resources.Load<Sprite>("Partners/Games/" + id + "/" + std::string(name));
}

Ref<Sprite> PromotedGame::PictureFor(Vector2 screen) const {
    // The logarithm makes twice too wide as far off as twice too narrow. A screen of 1000 by 700
    // gives about 0.22 for 16x9, 0.11 for 16x10 and 0.07 for 4x3, so 4x3 is taken. Both sides of
    // the screen must be above zero.
    auto difference = [&](const Shape& shape) {
        return std::abs(std::log(screen.x / screen.y * shape.height / shape.width));
    };
    return Picture(std::ranges::min(shapes, {}, difference).picture);
}

} // namespace partners
