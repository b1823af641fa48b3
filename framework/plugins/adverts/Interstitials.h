#pragma once

#include "framework/core/worker/Semaphore.h"
#include "framework/plugins/adverts/AdvertsConfigNode.h"
#include "framework/plugins/adverts/IInterstitials.h"

namespace Nembrio::Advertisements {

// Counts the requests for interstitials and shows those whose turn it is, one at a time.
class Interstitials : public IInterstitials {
public:
    explicit Interstitials(const Semaphore& allAdverts) : allAdverts(allAdverts) {}

    void Initialize(engine::Ref<AdvertsConfigNode> node);
    void Deinitialize();

    void Show(const std::string& key, Callback callback) override;
    void Cache(const std::string& key) override;

private:
    struct Request {
        InterstitialConfig advert;
        Callback callback;
    };

    const InterstitialConfig* Admit(const std::string& key); // none when the request is refused
    bool IsIntervalValid(const InterstitialConfig& advert);
    void OnWillShow(const std::string& variant);
    void OnEnded(bool wasShown);

    const Semaphore& allAdverts;
    engine::Ref<AdvertsConfigNode> config;
    std::map<std::string, std::uint32_t> callCounts; // by key
    std::optional<Request> current;
    bool isBlockingGame = false;
    std::vector<engine::Subscription> pluginEvents;
};

} // namespace Nembrio::Advertisements
