#include "pluginmanager/services/GameAnalyticsProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(GameAnalyticsProvider) {
    c.Base<IProvider>();
}

void GameAnalyticsProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

bool GameAnalyticsProvider::IsInitialized() {
    return false;
}

void GameAnalyticsProvider::LogEvent(const Texts&) {}

void GameAnalyticsProvider::LogEventWithValue(const Texts&, float) {}

void GameAnalyticsProvider::LogProgressionEvent(ProgressionStatus, const std::string&, const std::string&,
                                                const std::string&, std::optional<int>) {}

void GameAnalyticsProvider::LogResourcessEvent(ResourceFlowType, const std::string&, float,
                                               const std::string&, const std::string&) {}

void GameAnalyticsProvider::LogBusinessEvent(const std::string&, int, const std::string&, const std::string&,
                                             const std::string&, const std::string&) {}

void GameAnalyticsProvider::LogBusinessEventAndroid(const std::string&, int, const std::string&,
                                                    const std::string&, const std::string&,
                                                    const std::string&, const std::string&) {}

void GameAnalyticsProvider::SetDimension1(GADimensionDef1) {}

void GameAnalyticsProvider::SetDimension2(GADimensionDef2) {}

void GameAnalyticsProvider::SetDimension3(GADimensionDef3) {}

} // namespace PM
