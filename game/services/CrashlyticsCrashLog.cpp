/*
 * Passes logged trouble on to the crash reporter as messages. While the cache is collecting, it
 * stores errors and exceptions as text; when the core's initialization ends, in success or
 * failure, it stops listening and sends them in one batch. From then on the service passes on
 * exceptions as they occur, if its configuration enables it. The static pointer behind
 * IsCollecting decides which of the two is in charge, so that an exception line is not told by
 * both.
 */
#include "game/services/CrashlyticsCrashLog.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/scene/Routine.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/plugins/firebase/IFirebaseCrashlyticsService.h"

namespace Crashlytics {

using namespace engine;

using Nembrio::Firebase::IFirebaseCrashlyticsService;

DESCRIBE(CrashlyticsCrashLogConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(enabled);
}
DESCRIBE(CrashlyticsCrashLog) {
    c.Base<Nembrio::CoreService>().With(Nembrio::RequiredServices{ClassOf<IFirebaseCrashlyticsService>()});
}

namespace {

std::string WithPlace(const LogLine& line) {
    return line.text + "\n" + line.place;
}

void TellCrashReporter(const std::string& message) {
    if (auto reporter = Core::GetService<IFirebaseCrashlyticsService>()) reporter->LogMessage(message);
}

} // namespace

void CrashlyticsCrashLog::LogMessage(const std::string& message) const {
    if (IsEnabled) TellCrashReporter(message);
}

void CrashlyticsCrashLog::Initialize() {
    IsEnabled =
        Core::Config()
            ->GetDeserializedPropertyTree<CrashlyticsCrashLogConfig>(CrashlyticsCrashLogConfig::configKey)
            ->enabled;
    // What comes while the other services start is the cache's.
    logged = LineLogged.Add([this](const LogLine& line) {
        if (line.kind == LogKind::Exception && !CrashlyticsLogCache::IsCollecting())
            LogMessage(WithPlace(line));
    });
    // The error is only valid during this call, so its text is copied before the work is handed
    // on. The inner function looks the service up again, because it may have ended by then.
    unthrown = Nembrio::Exceptions::WouldThrow.Add([](const std::exception& error) { // on any thread
        Run([message = std::string(error.what())] {
            if (Instance() && !CrashlyticsLogCache::IsCollecting()) Instance()->LogMessage(message);
        });
    });
}

CrashlyticsLogCache::CrashlyticsLogCache() {
    collecting = this;
    subscriptions.push_back(LineLogged.Add([this](const LogLine& line) {
        if (line.kind == LogKind::Error || line.kind == LogKind::Exception)
            cachedLogs.push_back(WithPlace(line));
    }));
    // Lines come late, in the order of all that is posted.
    auto handOver = [] {
        // The flush comes first so that lines still waiting reach the cache before the handover.
        // The handover itself is posted because PrepareForSending destroys the very subscription
        // whose handler is running here.
        FlushLog();
        Post([] {
            if (collecting) collecting->PrepareForSending();
        });
    };
    for (auto* end : {&Core::InitializationSucceeded, &Core::InitializationFailed})
        subscriptions.push_back(end->Add(handOver));
}

void CrashlyticsLogCache::PrepareForSending() {
    constexpr double consentIsKnown = 1; // seconds after the start
    subscriptions.clear();
    collecting = nullptr;
    // The lines move into the delayed function, so the cache may be destroyed before it runs. Live
    // exceptions logged during that second can arrive ahead of these older ones.
    if (!cachedLogs.empty())
        After(consentIsKnown,
              [logs = std::move(cachedLogs)] { std::ranges::for_each(logs, TellCrashReporter); });
}

} // namespace Crashlytics
