/*
 * Turns one JSON track into a PMCrossPromoMusicData and appends it to the shared static list. All
 * entries are checked before the append, so a track that throws leaves the list as it was.
 */
#include "pluginmanager/crosspromo/PMCrossPromoMusicDataCollection.h"

namespace PM {

using namespace engine;

namespace {

// The key has to be there, but its value may be of any kind; the callers judge that.
const JsonValue& Needed(const JsonValue& track, const char* name) {
    if (track.Has(name)) return track[name];
    throw std::runtime_error("a track has no \"" + std::string(name) + "\"");
}

// A title given as null or as a number becomes an empty text, while a track without the key
// "title" throws.
std::string TextOrNone(const JsonValue& track, const char* name) {
    const JsonValue& value = Needed(track, name);
    return value.Kind() == JsonKind::Text ? value.Text() : "";
}

} // namespace

void PMCrossPromoMusicDataCollection::Add(const JsonValue& track) {
    PMCrossPromoMusicData music{.songUrl = TextOrNone(track, "trackUrl"),
                                .title = TextOrNone(track, "title"),
                                .artist = TextOrNone(track, "artist"),
                                .album = TextOrNone(track, "album"),
                                .additionalLinks = {},
                                .bannerUrl = TextOrNone(track, "bannerUrl")};
    const JsonValue& links = Needed(track, "additionalLinks");
    if (links.Kind() != JsonKind::Object) throw std::runtime_error("the links of a track are no object");
    for (const auto& [name, link] : links.Members()) {
        // A link may be null or a text. A number throws, unlike in TextOrNone.
        if (!link.IsNone() && link.Kind() != JsonKind::Text)
            throw std::runtime_error("the link \"" + name + "\" of a track is no text");
        music.additionalLinks[name] = link.Text();
    }
    // Tested last, so even a track without an address must have complete entries and readable
    // links.
    if (!music.songUrl.empty()) musicData.push_back(std::move(music));
}

} // namespace PM
