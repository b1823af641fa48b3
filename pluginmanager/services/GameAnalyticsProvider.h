/*
 * Sends statistics of play through static calls, so callers anywhere in the game can log without
 * holding the provider. The start is recorded in a flag shared by the whole class, while the
 * player's consent is kept in the provider object. Initialize has to run before logging has any
 * effect.
 */
#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Statistics of how the game is played. Before its start, and while the player refuses them, all operations
// do nothing.
class GameAnalyticsProvider : public IProvider, public IConsent {
    DESCRIBED(GameAnalyticsProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    // Only stores the choice and starts or stops nothing by itself. ChangeConsent is the separate
    // entry for a choice that changes.
    void SetConsent(bool hasConsent) override { consent = hasConsent; }
    void ChangeConsent(bool hasConsent) override;
    static bool IsInitialized() { return isInitialized; }

    static void LogEvent(const Texts& nameParts);
    static void LogEventWithValue(const Texts& nameParts, float value);
    // The score is optional, so leaving it out is different from passing 0.
    static void LogProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                    const std::string& progression2, const std::string& progression3,
                                    std::optional<int> score = {});
    static void LogResourcessEvent(ResourceFlowType flowType, const std::string& currency, float amount,
                                   const std::string& itemType, const std::string& itemId);
    static void LogBusinessEvent(const std::string& currency, int amount, const std::string& itemType,
                                 const std::string& itemId, const std::string& cartType,
                                 const std::string& receipt);
    static void LogBusinessEventAndroid(const std::string& currency, int amount, const std::string& itemType,
                                        const std::string& itemId, const std::string& cartType,
                                        const std::string& receipt, const std::string& signature);
    static void SetDimension1(GADimensionDef1 value);
    static void SetDimension2(GADimensionDef2 value);
    static void SetDimension3(GADimensionDef3 value);

private:
    static void Configure();
    static bool Counts();

    // Static because the logging calls have no object to ask; IsInitialized reads it without one
    // too.
    inline static bool isInitialized = false;
    // False until somebody sets it, so a player who hasn't been asked counts as one who refuses.
    bool consent = false;
};

} // namespace PM
