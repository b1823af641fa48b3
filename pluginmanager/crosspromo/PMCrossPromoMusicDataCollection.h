#pragma once

#include "engine/base/JsonValue.h"

#include <map>

namespace PM {

// A track of music that the studio recommends. What the document does not give as a text is empty.
struct PMCrossPromoMusicData {
    std::string songUrl;
    std::string title;
    std::string artist;
    std::string album;
    std::map<std::string, std::string> additionalLinks; // by their names
    std::string bannerUrl;
};

// The recommended music of all campaigns so far.
class PMCrossPromoMusicDataCollection {
public:
    inline static std::vector<PMCrossPromoMusicData> musicData;

    // One without an address is passed over; throws when an entry is missing.
    static void Add(const engine::JsonValue& track);
};

} // namespace PM
