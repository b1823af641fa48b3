/*
 * Puts the store under test on a simulated platform and turns what it does into short texts that a
 * test can compare. The configuration is read once for each fixture and edited by path; edits take
 * effect at the next Start, which writes the whole of it out for the core. Listen is hooked into
 * that start and collects the store's events, while Order, Buy and Restore gather the answers to
 * single requests.
 */
#include "tests/framework/store/StoreTest.h"

#include "engine/base/Format.h"

#include <thread>

namespace OlvexStore {

using namespace engine;

namespace {

// Goes down one name at a time and writes each changed member back into its parent on the way up;
// without that Set the change would stay in the local value. For "storeConfig/storeItems" the
// third call gets an empty path and runs the change on the list.
void Change(JsonValue& json, std::string_view path, const std::function<void(JsonValue&)>& change) {
    if (path.empty()) return change(json);
    std::size_t slash = path.find('/');
    JsonValue member = json[path.substr(0, slash)];
    // npos + 1 wraps round to 0, so without this test the last name would be passed on whole and
    // the recursion would not end.
    Change(member, slash == path.npos ? "" : path.substr(slash + 1), change);
    json.Set(path.substr(0, slash), member);
}

} // namespace

JsonValue& StoreTest::Configuration() {
    if (configuration) return *configuration;
    configuration = JsonValue::Read(*ReadText(*folders.FindContent("Core/config.json")));
    // Without what the features of the game append: their bindings are not in this program.
    configuration->Set("storeConfig",
                       JsonValue::Read(*ReadText("content/Core/config/store.json"))["storeConfig"]);
    // AddItems comes back here through Append. The configuration is already set by then, so the
    // inner call returns at its first line.
    AddItems(R"({"itemID": "hatch", "itemsCurrencyCosts": [{"currencyID": "Gold", "cost": 0}]},
        {"itemID": "saloon", "itemsCurrencyCosts": [{"currencyID": "Gold", "cost": 3000}]}, {"itemID": "truck"})");
    Change(*configuration, "states", [](JsonValue& states) {
        states.Remove("initialState");
        states.Remove("states");
    });
    return *configuration;
}

void StoreTest::Append(const std::string& path, const std::string& entries) {
    Change(Configuration(), path, [&](JsonValue& list) {
        // The added brackets let the caller pass several entries parted by commas.
        for (const JsonValue& entry : JsonValue::Read("[" + entries + "]").Items()) list.Add(entry);
    });
}

void StoreTest::Set(const std::string& path, const std::string& value) {
    Change(Configuration(), path, [&](JsonValue& place) { place = JsonValue::Read(value); });
}

std::string StoreTest::Pays(const std::string& currency, int count) {
    // Yields two members without braces around them, to be pasted into an item; the doubled braces
    // come out as single ones.
    return Format(R"("bindingClassName": "OlvexStore.Bindings.CurrencyPackItemBinding", "bindingParameters":
                     [{{"name": "currency", "value": "{0}"}}, {{"name": "count", "value": "{1}"}}])",
                  currency, count);
}

void StoreTest::NewPlatform(Outcome outcome) {
    oldPlatforms.push_back(std::exchange(platform, std::make_unique<SimulatedStore>()));
    platform->outcome = outcome;
    Device::Use<Billing>(*platform);
}

void StoreTest::Start() {
    UseConfig(Configuration().Write());
    // Listening begins within the core's start, so that a restore which ends early is counted too.
    Subscription listening = Core::InitializationSucceeded.Add([this] { Listen(); });
    restores = 0;
    StartCore();
    // Without an answer there is no end of a restore to wait for.
    if (platform->outcome == Outcome::NoAnswer) return;
    WaitUntil([&] { return restores > 0 || Store().State() == StoreState::NotInitialized; });
}

void StoreTest::Restart(Outcome outcome) {
    StopCore();
    NewPlatform(outcome);
    Start();
}

void StoreTest::Crash() {
    Path file = folders.data / "preferences";
    // Read before StopCore, because stopping and flushing may write newer values. The old text is
    // then put back over them and opened again.
    std::string disk = ReadText(file).value_or("");
    StopCore();
    ASSERT_TRUE(preferences.FlushNow() && WriteText(file, disk));
    preferences.Open(file);
    NewPlatform();
    Start();
}

void StoreTest::Listen() {
    subscriptions.clear();
    auto note = [this](Nembrio::Store::IStoreService::ItemEvent& event, std::string word) {
        subscriptions.push_back(
            event.Add([=, this](const std::string& id) { heard += word + " " + id + "; "; }));
    };
    note(Store().ItemPurchaseSuccess, "got");
    note(Store().ItemPurchaseFail, "failed");
    note(Store().ItemPurchasePopupOpened, "asked");
    subscriptions.push_back(Store().InAppItemPurchaseSuccess.Add(
        [this](const std::string& id, const auto&) { heard += "paid " + id + "; "; }));
    subscriptions.push_back(Store().CurrencyCountChangedFrom.Add(
        [this](const std::string& id, std::int64_t now, std::int64_t before) {
            // A rise from 100 to 350 reads "Gold 100>350; ", although the event gives the new
            // count first.
            heard += Format("{0} {1}>{2}; ", id, before, now);
        }));
    subscriptions.push_back(Store().RestoreSuccess.Add([this] { ++restores; }));
    subscriptions.push_back(Core::Data()->SavingContainerSucceeded.Add(
        [this](const std::string& key) { saves += key == "Cloud"; }));
}

std::shared_ptr<std::string> StoreTest::Order(const std::string& itemID) {
    // Shared with the callback, so a late answer still has a place to go when the caller has
    // dropped the text.
    auto answers = std::make_shared<std::string>();
    Store().TryItemPurchaseForRealMoney(itemID, [answers, itemID](const std::string& id, bool succeeded) {
        *answers += id != itemID ? id : succeeded ? "+" : "-";
    });
    return answers;
}

std::string StoreTest::Buy(const std::string& itemID) {
    auto answers = Order(itemID);
    WaitUntil([&] { return !answers->empty(); });
    // Leaves time for a second answer, which would turn "+" into "++" and fail the comparison.
    RunFrames(10);
    return *answers;
}

std::string StoreTest::Restore() {
    auto answers = std::make_shared<std::string>();
    Store().RestoreItems([answers](bool succeeded) { *answers += succeeded ? "+" : "-"; });
    WaitUntil([&] { return !answers->empty(); });
    RunFrames(10);
    return *answers;
}

} // namespace OlvexStore
