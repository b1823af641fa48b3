#pragma once

#include "engine/base/JsonValue.h"
#include "pluginmanager/common/Types.h"
#include "pluginmanager/partners/SocialNetwork.h"

namespace PM {

// What the social network has answered, read once. Anything but a JSON object counts as an error.
class NetworkAnswer {
public:
    explicit NetworkAnswer(const engine::Answer<partners::NetworkReply>& reply);

    bool Has(std::string_view member) const { return json.Has(member); }
    std::string Text(std::string_view member) const { return json[member].Text(); }

    // For those who wait in the game: an error, or the members as a ValueMap.
    std::string Error() const;
    engine::Value Result() const;

private:
    std::string raw;
    engine::JsonValue json; // none unless it is an object
};

} // namespace PM
