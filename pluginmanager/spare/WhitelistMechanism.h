#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

namespace PM {

// Knows by which scheme, such as "karts" in "karts://", each promoted app can be opened or found.
class WhitelistMechanism : public engine::Component {
    DESCRIBED(WhitelistMechanism)

public:
    void Initialize(); // fetches the list
    static std::string GetWhitelistConfigUrl();
    std::string TranslateAppIdToScheme(const std::string& appId) const; // empty: unknown

private:
    engine::Routine Download();
    void Read(std::string_view text);

    std::string schemeAddress;
    engine::OrderedMap<std::string, std::string> schemeTranslator;
};

} // namespace PM
