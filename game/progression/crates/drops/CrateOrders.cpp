/*
 * Carries each ordered crate from payment to pick-up in one saved list. Place adds orders, and
 * SendMissing, run by the app's tick, asks the master for those without a crate, or spawns them
 * itself when this player is the master. HaveFallen ties an order to the crate that came,
 * Recognise does so again for one found on entering a room, and WasFetched closes the order or
 * marks it. PayBack refunds paid orders whose requests have run out. Orders and crates are matched
 * by template path, then by a pending request or by room and view ID.
 */
#include "game/progression/crates/drops/CrateOrders.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/online/RoomClient.h"
#include "engine/scene/Scene.h"
#include "framework/core/services/IStoreService.h"
#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "game/common/Moment.h"
#include "game/common/util/AppTime.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/progression/crates/drops/DropCrate.h"
#include "game/progression/crates/drops/DropLootCrates.h"
#include "game/progression/goals/SavedRecord.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/entities/CompoundVehicle.h"

#include <algorithm>
#include <functional>

namespace Lotmark {

using namespace engine;
namespace Networking = Nembrio::Networking;

// The fields crate, sentAt and requests are left out, so a loaded order has no crate and no
// request yet and is asked for anew.
DESCRIBE(OrderedCrate) {
    c.FIELD(path).FIELD(price).FIELD(room).FIELD(view).FIELD(wasFetched);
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

// Empty for one without a server, which ends when he leaves it. A server that has restarted opens its rooms
// anew, under the same names.
std::string PresentRoom() {
    const online::Room* room = Networking::Client() ? Networking::Client()->Current() : nullptr;
    if (!room || Moment::PlaysOffline()) return "";
    // Town3 started at 5120 gives "Town3 since 5120". After a restart the number differs, so view
    // IDs noted before no longer match.
    return Format("{0} since {1}", room->name,
                  Networking::GetRoomProperty(Networking::StartGameTimeKey).Or(0));
}

bool IsExpected(const OrderedCrate& order) {
    return !order.crate && order.sentAt && Clock::RealTime() < *order.sentAt + CrateOrders::answerTime;
}

int ViewOf(const DropCrate& crate) {
    return crate.Get<Networking::NetworkingView>()->viewID();
}

Ref<OrderedCrate> FindOrder(const DropCrate& crate, const std::function<bool(const OrderedCrate&)>& isIt) {
    const std::string path = DropLootCrates::TemplatePathOf(crate.crateID);
    auto found = std::ranges::find_if(
        OrderedCrates(), [&](const Ref<OrderedCrate>& order) { return order->path == path && isIt(*order); });
    // The second call to OrderedCrates finds no null left to erase, so the iterator from the first
    // is still valid.
    return found == OrderedCrates().end() ? nullptr : *found;
}

void NotePlace(OrderedCrate& order, DropCrate& crate) {
    order.crate = &crate;
    order.requests = 0;
    // Offline, the order keeps the room and view of an earlier fall on a server. WasFetched then
    // marks it instead of dropping it, and Recognise can remove the copy left there.
    if (PresentRoom().empty()) return;
    order.room = PresentRoom();
    order.view = ViewOf(crate);
}

} // namespace

void CrateOrders::Initialize() {
    Misc::AppTime::OnTick.Add(this, &CrateOrders::SendMissing);
    entering = Networking::PlayerConnectedEvent.Add(&OnPlayerConnected);
}

void CrateOrders::Deinitialize() {
    Misc::AppTime::OnTick.Remove(this, &CrateOrders::SendMissing);
    entering.End();
}

// What he has asked for in another room does not fall in this one.
void CrateOrders::OnPlayerConnected(const RoomPlayer& player) {
    if (!IsLocal(player)) return;
    const std::string present = PresentRoom();
    std::erase_if(OrderedCrates(), [&](const Ref<OrderedCrate>& order) {
        return order->wasFetched && !present.empty() && order->room != present;
    });
    for (const Ref<OrderedCrate>& order : OrderedCrates()) {
        // A fresh start with this room's master: an order that had used up its three requests gets
        // three more.
        order->sentAt.reset();
        order->requests = 0;
    }
}

void CrateOrders::Place(const std::vector<std::string>& paths, int price) {
    const int count = int(paths.size());
    for (int i = 0; i < count; ++i) {
        auto order = Make<OrderedCrate>();
        order->path = paths[i];
        // Rounds the running total, not each share, so that the shares add up to the price: 10 for
        // three crates gives 3, then 6 - 3 = 3, then 10 - 6 = 4.
        order->price = price * (i + 1) / count - price * i / count;
        OrderedCrates().push_back(order);
    }
    Current().SendMissing();
}

// Others may have ordered crates of the same kind, so only the master can say whose they are.
void CrateOrders::HaveFallen(const std::vector<int>& views) {
    for (const Handle<DropCrate>& crate : scenes.FindAll<DropCrate>(true)) {
        if (std::ranges::count(views, ViewOf(*crate)) == 0) continue;
        if (Ref<OrderedCrate> order = FindOrder(*crate, IsExpected)) NotePlace(*order, *crate);
    }
}

void CrateOrders::Recognise(DropCrate& crate) {
    const std::string present = PresentRoom();
    if (present.empty()) return;
    Ref<OrderedCrate> order = FindOrder(
        crate, [&](const OrderedCrate& each) { return each.room == present && each.view == ViewOf(crate); });
    if (!order) return;
    // Destroying the leftover copy doesn't touch the order, as its claimant is still 0.
    // OnPlayerConnected drops the order once he enters another room.
    order->wasFetched ? crate.Object().Destroy() : NotePlace(*order, crate);
}

void CrateOrders::WasFetched(const Handle<DropCrate>& crate) {
    std::erase_if(OrderedCrates(), [&](const Ref<OrderedCrate>& order) {
        if (order->crate != crate) return false;
        order->wasFetched = !order->room.empty() && order->room != PresentRoom();
        return !order->wasFetched;
    });
}

// In a mission he could not open them. What lies in a room that he has just entered isn't missing, and the
// master's answer is about crates that he must know.
void CrateOrders::SendMissing() {
    if (!Moment::isOpenWorld || !Moment::isCarReady || !Multiplayer::MultiplayerModule::HasEntered()) return;
    PayBack();
    DropLootCrates::Paths paths;
    for (const Ref<OrderedCrate>& order : OrderedCrates()) {
        if (order->wasFetched || order->crate) continue;
        // With an answer time of 10 seconds, requests go out at about 0, 10 and 20 seconds, and
        // from 30 on PayBack takes the crate for lost.
        if (IsExpected(*order) || order->requests >= mostRequests) continue;
        if (std::ssize(paths) == DropLootCrates::GetNumberOfCratesToDrop()) break;
        paths.push_back(order->path);
        order->sentAt = Clock::RealTime();
        ++order->requests;
    }
    if (paths.empty()) return;
    // HaveFallen accepts only orders that IsExpected accepts, so sentAt has to be set before this
    // call, as the loop above does.
    if (Networking::isMasterClient()) return HaveFallen(DropLootCrates::SpawnCrates(paths));
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            Multiplayer::MultiplayerMessageType::SpawnBoxesRequest, paths);
}

// What came for a video waits for the next start instead.
void CrateOrders::PayBack() {
    int owed = 0;
    std::erase_if(OrderedCrates(), [&](const Ref<OrderedCrate>& order) {
        const bool isLost = !order->crate && !IsExpected(*order) && order->requests >= mostRequests;
        if (isLost) owed += order->price;
        // An order with no price stays in the list with its requests used up, until
        // OnPlayerConnected resets the count.
        return isLost && order->price > 0;
    });
    if (owed == 0) return;
    Core::Store()->AddCurrency(DropLootCrates::Config()->requiredCurrency, owed);
    Core::Data()->SaveAllImmediately();
    auto message = Make<MessageBase>();
    message->SetText("drop.paidBack");
    MessagesWindow::Init()->DisplayMessage("default", message);
}

} // namespace Lotmark
