/*
 * Keeps the item records, the currency balances and the granted tokens in one container of the
 * data service. Load must run before they are used; it adapts old saves before it listens for a
 * replaced item map. Consumable counts and balances follow their start amounts until the first
 * change, which a flag beside each marks. A Transaction groups changes, and the outermost one asks
 * for a save at its end.
 */
#include "framework/store/goods/StoreData.h"

#include "engine/base/Guarded.h"
#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/store/config/RemoteOverrides.h"

namespace OlvexStore {

using namespace engine;

DESCRIBE(ItemState) {
    c.VALUE(None).VALUE(Purchased).VALUE(Unlocked);
}
DESCRIBE(ItemData) {
    c.FIELD(itemState).FIELD(itemCount).FIELD(countChanged);
}

namespace {

int InitialCount(const StoreItem& item) {
    // A configured 3,000,000,000 would not fit an int and becomes 2,147,483,647.
    return int(std::min<std::uint32_t>(item.initialAmount, std::numeric_limits<int>::max()));
}

} // namespace

void StoreData::Load(std::string cloudContainerKey) {
    containerKey = std::move(cloudContainerKey);
    Nembrio::Data::IDataService& data = *Core::Data();
    itemsDatas = data.GetProperty<Ref<ItemMap>>("olvexStoreData", Make<ItemMap>(), containerKey);
    grantedTokens = data.GetProperty<Ref<Tokens>>("olvexStoreGrantedTokens", Make<Tokens>(), containerKey);
    MarkOldCountsAsChanged();
    for (const Ref<Currency>& currency : catalogue.GetAllCurrencies()) LoadBalance(*currency);
    TakeOverLegacyBalances();

    subscriptions.push_back(
        itemsDatas->ValueChangedFrom.Add([this](const Ref<ItemMap>& current, const Ref<ItemMap>& previous) {
            OnItemsReplaced(current, previous);
        }));
    // A save from elsewhere during a transaction may write half a change; the flag makes Save
    // write the rest without waiting.
    subscriptions.push_back(data.WillSaveContainer.Add([this](const std::string& key) {
        if (openTransactions > 0 && key == containerKey) wasSavedHalfway = true;
    }));
    // The start amounts read so far are the configured ones; the remote ones can be applied once
    // the plug-ins have started.
    if (Core::Plugins() && !Core::Plugins()->IsInitialized())
        subscriptions.push_back(Core::Plugins()->Initialized.Add([this] { ApplyInitialAmounts(); }));
}

bool StoreData::IsLoaded() const {
    return Core::Data() && Core::Data()->IsContainerInitialized(containerKey);
}

StoreData::ItemMap& StoreData::Items() const {
    // The property may hold null, while callers are given a reference and rely on a map being
    // there.
    if (!itemsDatas->Value()) itemsDatas->Update(Make<ItemMap>());
    return *itemsDatas->Value();
}

StoreData::Tokens& StoreData::GrantedTokens() const {
    if (!grantedTokens->Value()) grantedTokens->Update(Make<Tokens>());
    return *grantedTokens->Value();
}

// Saves from before `countChanged` would fall back to the initial amounts.
void StoreData::MarkOldCountsAsChanged() {
    auto isMarked = Core::Data()->GetProperty<bool>("olvexStoreItemCountChangeUpdated", false, containerKey);
    if (isMarked->Value()) return;
    for (const Ref<StoreItem>& item : catalogue.GetAllItems()) {
        ItemData* record = Items().Find(item->itemID);
        if (record && item->isConsumable) record->countChanged = true;
    }
    isMarked->SetValue(true);
}

void StoreData::LoadBalance(const Currency& currency) {
    std::string id = currency.currencyID;
    // ApplyInitialAmounts also calls this for currencies that are loaded already; a second
    // subscription would double their events.
    if (id.empty() || currencies.Contains(id)) return;
    Nembrio::Data::IDataService& data = *Core::Data();
    std::string countKey = id + "LongCount", usedKey = id + "_WasUsed";
    // A count stored without a flag is taken as used. A saved 730 thus survives a start amount of
    // 100, whereas a balance flagged as unused is set to 100 below.
    bool isFromBeforeTheFlag = data.ContainsPropertyKey(countKey) && !data.ContainsPropertyKey(usedKey);
    std::int64_t start = GetRemoteInitialCurrency(currency);
    CurrencyData balance{data.GetProperty<std::int64_t>(countKey, start, containerKey),
                         data.GetProperty<bool>(usedKey, isFromBeforeTheFlag, containerKey)};
    if (!balance.used->Value()) balance.count->SetValue(start);
    currencies.Add(id, balance);
    subscriptions.push_back(
        balance.count->ValueChangedFrom.Add([this, id](std::int64_t now, std::int64_t before) {
            store.CurrencyCountChanged.Raise(id, now);
            store.CurrencyCountChangedFrom.Raise(id, now, before);
        }));
}

// Balances once had 32 bits, and ran over into negative numbers.
void StoreData::TakeOverLegacyBalances() {
    constexpr std::int64_t Overflow = 4'294'967'295;
    Nembrio::Data::IDataService& data = *Core::Data();
    std::vector<std::string> legacyKeys;
    for (const auto& [id, balance] : currencies) {
        std::string key = id + "Count";
        if (data.GetPropertyValueType(key) != &ClassOf<int>()) continue;
        legacyKeys.push_back(key);
        // A balance in use wins over the old one, whose key is still listed for removal.
        if (balance.used->Value()) continue;
        std::int64_t legacy = data.GetProperty<int>(key, 0, containerKey)->Value();
        balance.used->SetValue(true);
        balance.count->Update(legacy < 0 ? legacy + Overflow : legacy);
    }
    if (legacyKeys.empty() || !IsLoaded()) return;
    // The old keys go once the save has succeeded; until then they may hold the sole stored copy
    // of a balance.
    data.SaveImmediately(containerKey, [legacyKeys](const std::string&, bool isSaved) {
        if (isSaved && Core::Data()) Core::Data()->DeleteProperties(legacyKeys);
    });
}

void StoreData::ApplyInitialAmounts() {
    // Opened at the first real change, so that a run without one asks for no save.
    std::optional<Transaction> changes;
    for (const Ref<Currency>& currency : catalogue.GetAllCurrencies()) {
        if (currency != catalogue.FindCurrency(currency->currencyID)) continue;
        LoadBalance(*currency); // a patch may have brought it
        const CurrencyData& balance = currencies.At(currency->currencyID);
        std::int64_t amount = GetRemoteInitialCurrency(*currency);
        if (balance.used->Value() || balance.count->Value() == amount) continue;
        if (!changes) changes.emplace(*this);
        balance.count->SetValue(amount);
    }
    for (const Ref<StoreItem>& item : catalogue.GetAllItems()) {
        // An item without a record is left out; RecordOf gives it the start count when it is first
        // needed.
        ItemData* record = item == catalogue.FindItem(item->itemID) ? Items().Find(item->itemID) : nullptr;
        if (!record || !item->isConsumable || record->countChanged) continue;
        // Writes the start count and compares the old one with it: 3 against 5 is a change and is
        // announced, 5 against 5 is not.
        if (std::exchange(record->itemCount, InitialCount(*item)) == InitialCount(*item)) continue;
        if (!changes) changes.emplace(*this);
        store.ItemCountChanged.Raise(item->itemID);
    }
}

// Announces the items that the new map adds to the owned ones; an item owned both before and after
// stays silent. The flag is up while these events are raised.
void StoreData::OnItemsReplaced(const Ref<ItemMap>& current, const Ref<ItemMap>& previous) {
    if (!current) return;
    isAnnouncingLoadedItems = true;
    for (const std::string& id : OwnedItemIDs()) {
        const ItemData* before = previous ? previous->Find(id) : nullptr;
        if (!before || before->itemState == ItemState::None) store.ItemPurchaseSuccess.Raise(id);
    }
    isAnnouncingLoadedItems = false;
}

std::int64_t StoreData::Balance(std::string_view currencyID) const {
    const CurrencyData* balance = currencies.Find(currencyID);
    return balance ? balance->count->Value() : -1;
}

// The currency must have been loaded. Setting any amount, even the present one, ends its tie to
// the start amount.
void StoreData::SetBalance(std::string_view currencyID, std::int64_t count) {
    Transaction transaction(*this);
    const CurrencyData& balance = currencies.At(currencyID);
    balance.used->SetValue(true);
    balance.count->SetValue(count);
}

ItemState StoreData::StateOf(std::string_view itemID) const {
    const ItemData* record = itemsDatas ? Items().Find(itemID) : nullptr; // others may start earlier
    return record ? record->itemState : ItemState::None;
}

ItemData& StoreData::RecordOf(const StoreItem& item) {
    ItemData& record = Items()[item.itemID];
    // Until countChanged is set, each call resets the count. With a start of 3, a caller that adds
    // 2 and leaves the flag unset finds 3 again next time.
    if (item.isConsumable && !record.countChanged) record.itemCount = InitialCount(item);
    return record;
}

// The ids are copied, so a caller may add records during a loop over them, as ReapplyPacks does
// through Unlock.
std::vector<std::string> StoreData::OwnedItemIDs() const {
    std::vector<std::string> ids;
    for (const auto& [id, record] : Items())
        if (record.itemState != ItemState::None) ids.push_back(id);
    return ids;
}

bool StoreData::HasToken(const std::string& token) const {
    return std::ranges::count(GrantedTokens(), token) > 0;
}

void StoreData::AddToken(const std::string& token) {
    // Does not save by itself; inside a transaction the token is saved with the other changes.
    GrantedTokens().push_back(token);
}

// It saves nothing: a token that stays a while longer does no harm.
void StoreData::KeepTokens(const std::vector<std::string>& reported) {
    // An empty report drops all tokens.
    std::erase_if(GrantedTokens(),
                  [&](const std::string& token) { return !std::ranges::count(reported, token); });
}

StoreData::Transaction::~Transaction() {
    // Give raises the count to 1 and an Unlock inside it to 2; the save comes when it is back at
    // 0. It is guarded because an exception that left a destructor would end the program.
    if (--data.openTransactions == 0) Guarded("the store's save", [&] { data.Save(); });
}

void StoreData::Save() {
    if (!IsLoaded()) return;
    // The half that was taken goes to the disk at the end of this frame, unless the whole replaces it.
    if (std::exchange(wasSavedHalfway, false)) return Core::Data()->SaveImmediately(containerKey);
    if (catalogue.AggressiveSavingEnabled()) Core::Data()->Save(containerKey);
}

} // namespace OlvexStore
