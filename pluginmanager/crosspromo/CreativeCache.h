#pragma once

#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "pluginmanager/crosspromo/PMCrossPromoApplication.h"

#include <map>
#include <set>

namespace PM {

// Loads the next picture of each location before it is wanted: one for interstitials, one for strips.
class CreativeCache : public engine::Component {
    DESCRIBED(CreativeCache)

public:
    struct Loaded {
        Promotion promotion;
        engine::Ref<engine::Texture> picture;
    };

    PromotionKind kind = PromotionKind::Interstitial;

    // One of these follows each call of Cache, with the location.
    engine::Event<const std::string&> CacheFinishedEvent;
    engine::Event<const std::string&> CacheFailEvent;

    void Cache(const std::string& location, const std::string& variant);
    const Loaded* Find(const std::string& location) const; // none when it can't be shown any more
    void Forget(const std::string& location) { loaded.erase(location); }

private:
    std::map<std::string, Loaded> loaded; // by location
    std::set<std::string> loading;        // locations
};

} // namespace PM
