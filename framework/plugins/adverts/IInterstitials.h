#pragma once

#include "engine/base/Event.h"

#include <string>

namespace Nembrio::Advertisements {

// Adverts that take the whole screen, each on every n-th request for its key.
class IInterstitials {
public:
    using Callback = engine::Delegate<void(bool wasShown)>;

    virtual ~IInterstitials() = default;

    // With the key; it is empty for an advert that the plug-in shows unasked.
    engine::Event<const std::string&> WillShow;
    engine::Event<const std::string&> ShowFailed;
    engine::Event<const std::string&> Hidden;

    // Calls back once: inside the call when it refuses, else when the advert has ended.
    virtual void Show(const std::string& key, Callback callback) = 0;
    void Show(const std::string& key) { Show(key, nullptr); }
    virtual void Cache(const std::string& key) = 0;
};

} // namespace Nembrio::Advertisements
