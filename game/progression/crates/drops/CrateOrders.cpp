#include "game/progression/crates/drops/CrateOrders.h"

#include "engine/base/Clock.h"
#include "framework/core/services/IStoreService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/common/util/AppTime.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/progression/crates/drops/DropCrate.h"
#include "game/progression/crates/drops/DropLootCrates.h"
#include "game/progression/goals/SavedRecord.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/entities/CompoundVehicle.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(OrderedCrate) {
    c.FIELD(path).FIELD(price);
}
DESCRIBE(CrateOrders) {
    c.Base<Nembrio::CoreService>();
}

namespace {

constexpr int mostRequests = 3; // for one crate

std::vector<Ref<OrderedCrate>>& OrderedCrates() {
    Ref<std::vector<Ref<OrderedCrate>>> saved =
        SavedRecord<std::vector<Ref<OrderedCrate>>>("DropCrateOrders");
    std::erase(*saved, nullptr); // a damaged save can hold some
    return *saved;
}

bool IsExpected(const OrderedCrate& order) {
    return !order.crate && Clock::RealTime() < order.sentAt + CrateOrders::answerTime;
}

} // namespace

void CrateOrders::Initialize() {
    Misc::AppTime::OnTick.Add(this, &CrateOrders::SendMissing);
}

void CrateOrders::Deinitialize() {
    Misc::AppTime::OnTick.Remove(this, &CrateOrders::SendMissing);
}

void CrateOrders::Place(const std::vector<std::string>& paths, int price) {
    const int count = int(paths.size());
    for (int i = 0; i < count; ++i) {
        auto order = Make<OrderedCrate>();
        order->path = paths[i];
        order->price = price * (i + 1) / count - price * i / count;
        OrderedCrates().push_back(order);
    }
    Current().SendMissing();
}

void CrateOrders::HasFallen(DropCrate& crate) {
    for (const Ref<OrderedCrate>& order : OrderedCrates()) {
        if (!IsExpected(*order) || order->path != DropLootCrates::TemplatePathOf(crate.crateID)) continue;
        order->crate = &crate;
        order->requests = 0;
        return;
    }
}

void CrateOrders::WasFetched(const Handle<DropCrate>& crate) {
    std::erase_if(OrderedCrates(), [&](const Ref<OrderedCrate>& order) { return order->crate == crate; });
}

// In a mission he could not open them.
void CrateOrders::SendMissing() {
    if (!Moment::isOpenWorld || !Moment::isCarReady || !Networking::myPlayer()) return;
    PayBack();
    DropLootCrates::Paths paths;
    for (const Ref<OrderedCrate>& order : OrderedCrates()) {
        if (order->crate || IsExpected(*order) || order->requests >= mostRequests) continue;
        if (std::ssize(paths) == DropLootCrates::GetNumberOfCratesToDrop()) break;
        paths.push_back(order->path);
        order->sentAt = Clock::RealTime();
        ++order->requests;
    }
    if (paths.empty()) return;
    if (Networking::isMasterClient()) return DropLootCrates::SpawnCrates(paths);
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            Multiplayer::MultiplayerMessageType::SpawnBoxesRequest, paths);
}

// What came for a video waits for the next start instead.
void CrateOrders::PayBack() {
    int owed = 0;
    std::erase_if(OrderedCrates(), [&](const Ref<OrderedCrate>& order) {
        const bool isLost = !order->crate && !IsExpected(*order) && order->requests >= mostRequests;
        if (isLost) owed += order->price;
        return isLost && order->price > 0;
    });
    if (owed == 0) return;
    Core::Store()->AddCurrency(DropLootCrates::Config()->requiredCurrency, owed);
    Core::Data()->SaveAllImmediately();
    auto message = Make<MessageBase>();
    message->SetText("drop.paidBack");
    MessagesWindow::Init()->DisplayMessage("UITextPopup", message);
}

} // namespace Lotmark
