#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/RunningService.h"

namespace Crashlytics {

class CrashlyticsCrashLogConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(CrashlyticsCrashLogConfig)

public:
    static constexpr const char* configKey = "crashlytics_crash_log";

    bool enabled = false;

    std::string Key() const override { return configKey; }
};

// Copies exceptions into the notes of the crash reporter.
class CrashlyticsCrashLog final : public Nembrio::RunningService<CrashlyticsCrashLog> {
    DESCRIBED(CrashlyticsCrashLog)

public:
    bool IsEnabled = false;

    void LogMessage(const std::string& message) const;

protected:
    void Initialize() override;
    void Deinitialize() override {
        logged.End();
        unthrown.End();
    }

private:
    engine::Subscription logged, unthrown;
};

// Collects the errors from before the services have started, and hands them to the crash reporter then.
class CrashlyticsLogCache {
public:
    CrashlyticsLogCache();
    CrashlyticsLogCache(const CrashlyticsLogCache&) = delete;
    ~CrashlyticsLogCache() { collecting = nullptr; }

    static bool IsCollecting() { return collecting; }

private:
    void PrepareForSending();

    inline static CrashlyticsLogCache* collecting = nullptr;
    std::vector<std::string> cachedLogs;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Crashlytics
