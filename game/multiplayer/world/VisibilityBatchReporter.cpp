/*
 * Sends the visibility of the registered reporters to the room as one table of view ids and flags,
 * and applies the tables that arrive. The first GetInstance call creates the instance, subscribes
 * it to room events and starts the sending routine. Both directions share the list of views: a
 * received id is matched against it, and an id with no reporter here is passed over.
 */
#include "game/multiplayer/world/VisibilityBatchReporter.h"

#include "engine/online/RoomClient.h"
#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/multiplayer/session/RoomMessages.h"
#include "game/multiplayer/world/VisibilityReporter.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(VisibilityBatchReporter) {
    c.Base<Described>();
}

VisibilityBatchReporter& VisibilityBatchReporter::GetInstance() {
    if (!instance) {
        instance = Make<VisibilityBatchReporter>();
        Networking::EventRaised.Add(instance.Get(), &VisibilityBatchReporter::OnEventCall);
        Start(instance->KeepReporting());
    }
    return *instance;
}

void VisibilityBatchReporter::Register(VisibilityReporter& reporter) {
    // Listed twice, a reporter would put its view into the table twice.
    if (std::ranges::count(views, Handle<VisibilityReporter>(&reporter)) == 0) views.push_back(&reporter);
}

void VisibilityBatchReporter::Unregister(const VisibilityReporter& reporter) {
    // Entries whose reporter is gone are swept out along with this one.
    std::erase_if(views, [&](const Handle<VisibilityReporter>& listed) {
        return !listed || listed.Get() == &reporter;
    });
}

Routine VisibilityBatchReporter::KeepReporting() {
    while (true) {
        co_await Seconds(1);
        ReportVisibilityBatch();
    }
}

// Only his own findings: one that he passed on would come back for ever.
void VisibilityBatchReporter::ReportVisibilityBatch() {
    if (views.empty() || Networking::connectionState() != Networking::ConnectionStatus::InGame) return;
    Networking::Value::Table visibilityData;
    for (const Handle<VisibilityReporter>& reporter : views) {
        // A reporter has no view until it is initialized, and is left out until then.
        // GetVisibilityState also records the answer in currentVisibility.
        if (reporter && reporter->View())
            visibilityData.emplace_back(reporter->View()->viewID(), reporter->GetVisibilityState());
    }
    RoomMessages::RaiseEvent(std::uint8_t(MultiplayerMessageType::VisibilityReportEvent),
                             std::move(visibilityData), online::Target::All());
}

void VisibilityBatchReporter::OnEventCall(std::uint8_t code, const Networking::Value& content, int) {
    const auto* visibilityData = content.As<Networking::Value::Table>();
    if (MultiplayerMessageType(code) != MultiplayerMessageType::VisibilityReportEvent || !visibilityData)
        return;
    for (const auto& [viewID, isVisible] : *visibilityData) {
        // A false means only that one player doesn't see the object; others may, so it changes
        // nothing.
        if (!viewID.As<int>() || !isVisible.Or(false)) continue;
        for (const Handle<VisibilityReporter>& reporter : views) {
            // Stamped with the time of arrival, as the table carries none.
            if (reporter && reporter->View() && reporter->View()->viewID() == viewID.Or(0))
                reporter->OnVisibilityReport(Networking::timestamp(), true);
        }
    }
}

} // namespace Lotmark::Multiplayer
