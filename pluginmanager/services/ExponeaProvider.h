#pragma once

#include "pluginmanager/common/IProvider.h"

namespace PM {

// The place of a service that groups customers. Nobody stands behind it: it sends nothing, and all its
// answers are neutral.
class ExponeaProvider : public IProvider {
    DESCRIBED(ExponeaProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject>, const Texts&) override {}

    void OnPurchaseSuccessful(const std::string&, const std::string&, const std::string&,
                              const std::string&) {}
    static void TrackEvent(const std::string&, const ValueMap& = {}) {}
    static void Identify(const std::string&) {}
    static void UpdateExponeaParameter(const std::string&, const engine::Value&) {}
    static void UpdateExponeaParameters(const ValueMap&) {}
    static void AnyParametersWasSet() {}
    static bool ShouldSentEvent(const std::string&) { return false; }
    static int GetSessionNumber() { return 0; }
    static std::string Country() { return ""; }
    std::string GetBaseCost(const std::string&) const { return ""; }
    double GetActualTimeInGame() const { return 0; }
    double GetActualDuration() const { return 0; }
};

} // namespace PM
