#pragma once

#include "framework/core/services/CoreService.h"

namespace Lotmark {

// Values that can change without a new version. One that is not there, or does not parse, reads as the
// default.
class RemoteConfig {
public:
    static bool HasParameter(std::string_view name) { return Find(name); }
    static std::string GetParameter(std::string_view name, const char* defaultValue);
    static int GetParameter(std::string_view name, int defaultValue);
    static float GetParameter(std::string_view name, float defaultValue);
    static bool GetParameter(std::string_view name, bool defaultValue); // only "true", in any letter case, is

private:
    static const std::string* Find(std::string_view name);
};

// Asks for fresh values at the start, and whenever the game comes back from a pause.
class RemoteConfigFetcher final : public Nembrio::CoreService {
    DESCRIBED(RemoteConfigFetcher)

protected:
    void Initialize() override;
    void Deinitialize() override { returning.End(); }

private:
    engine::Subscription returning;
};

} // namespace Lotmark
