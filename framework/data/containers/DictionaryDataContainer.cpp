/*
 * Stores each record as a text of its own under its key in the provider's formatter. A save first
 * encodes its records, perhaps on a thread, and only then does Write put the texts into the
 * formatter and have the provider save them. As a later change can finish encoding first, the
 * history of each key and wholeContentNumber decide whether a text may still be written. Loading
 * goes the other way, from provider to formatter to records.
 */
#include "framework/data/containers/DictionaryDataContainer.h"

#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"
#include "framework/data/storage/KeysStoringDictionaryDataProvider.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(DictionaryDataContainer) {
    c.Base<DataContainer>();
}

DataContainer::Loaded DictionaryDataContainer::LoadAll() {
    // Has to come first, as the entries are read from the formatter that the provider fills.
    provider->LoadAll();
    const DictionaryProviderFormatter::Entries& entries = provider->formatter->GetAllData();
    Loaded loaded;
    loaded.records = Make<Records>();
    for (const auto& [key, text] : entries) {
        if (Ref<PropertyData> record = Read(text, loaded.unreadable)) loaded.records->Add(key, record);
    }
    // Separates lost data from no data. Of three entries with one unreadable, two records are
    // returned; with all three unreadable the result is none; an empty store gives an empty set.
    if (loaded.records->Empty() && !entries.Empty()) loaded.records = nullptr;
    return loaded;
}

// None can mean a missing key or an unreadable text. Only the latter is reported, and here at
// once, whereas LoadAll leaves its list to the caller.
Ref<PropertyData> DictionaryDataContainer::Load(const std::string& key) {
    provider->Load(key);
    const std::string* text = provider->formatter->GetData(key);
    if (!text) return nullptr;
    std::vector<UnreadableText> unreadable;
    Ref<PropertyData> record = Read(*text, unreadable);
    Report(unreadable);
    return record;
}

Ref<PropertyData> DictionaryDataContainer::Read(const std::string& text,
                                                std::vector<UnreadableText>& unreadable) const {
    Ref<PropertyData> record = Deserialize<PropertyData>(text, unreadable);
    // A missing record needs no entry here, because Deserialize has already listed the text if it
    // was unreadable.
    if (!record || record->property) return record;
    unreadable.push_back({text, "the record has no property"});
    return nullptr;
}

void DictionaryDataContainer::SaveAll(const RecordList& records, bool isImmediate, SaveCallback callback) {
    Save(records, {.replacesAll = true}, isImmediate, std::move(callback));
}

void DictionaryDataContainer::SaveProperties(const RecordList& records, bool isImmediate,
                                             SaveCallback callback) {
    Save(records, {}, isImmediate, std::move(callback));
}

void DictionaryDataContainer::SaveProperty(const Ref<PropertyData>& record, bool isImmediate,
                                           SaveCallback callback) {
    Save({record}, {.providerError = "Data provider failed to save property."}, isImmediate,
         std::move(callback));
}

void DictionaryDataContainer::DeleteProperties(const std::vector<std::string>& keys, bool,
                                               Callback callback) {
    // A key also counts as held when a save has taken it but not yet written it, though the
    // formatter doesn't know it.
    auto isHeld = [&](const std::string& key) {
        const History& history = histories[key];
        return provider->formatter->GetData(key) || history.taken > history.written;
    };
    if (!std::ranges::all_of(keys, isHeld)) return Tell(callback, false);
    Number number = NextNumber();
    for (const std::string& key : keys) {
        // The newest number always succeeds, so the result is ignored. If a pending save has
        // number 4 and this deletion 5, the late text is refused, because 4 is less than 5.
        Claim(key, number);
        provider->formatter->DeleteKey(key);
    }
    provider->SaveProperties({}, std::move(callback));
}

void DictionaryDataContainer::Save(const RecordList& records, Change start, bool isImmediate,
                                   SaveCallback callback) {
    // Shared with the callbacks, because encoding may end after this function has returned.
    auto change = std::make_shared<Change>(std::move(start));
    change->number = NextNumber();
    // A key that can't be stored fails the save, but doesn't keep the others from the disk.
    RecordList accepted;
    for (const Ref<PropertyData>& record : records) {
        if (Contains(record->key, KeysStoringDictionaryDataProvider::KeySeparator)) {
            change->refusal = Format("Unable to save property '{0}'. Its key contains ';'.", record->key);
            Log::Error(change->refusal);
        } else {
            histories[record->key].taken = change->number;
            accepted.push_back(record);
        }
    }
    // Refers to local variables, so it must be called for all records before Save returns. The
    // callback inside may come later and therefore copies what it uses.
    auto encode = [&](std::size_t i, Callback done) {
        Serialize(*accepted[i], isImmediate,
                  [change, key = accepted[i]->key, done](bool succeeded, std::string text) {
                      if (!succeeded)
                          Log::ErrorFormat("Unable to serialize property '{0}'. Data save will fail.", key);
                      (succeeded ? change->texts[key] : change->encodingError) = std::move(text);
                      done(succeeded);
                  });
    };
    AllAtOnce(accepted.size(), encode, [this, change, callback](bool isEncoded) {
        // One record that can't be encoded keeps the entire change from being written, unlike a
        // refused key.
        if (!isEncoded) return Tell(callback, false, change->encodingError);
        if (change->refusal.empty()) return Write(*change, WithError(callback, change->providerError));
        // The provider's result is ignored: the save has failed in any case, as at least one key
        // was refused.
        Write(*change, [change, callback](bool) { Tell(callback, false, change->refusal); });
    });
}

void DictionaryDataContainer::Write(Change& change, Callback callback) {
    DictionaryProviderFormatter& formatter = *provider->formatter;
    if (change.replacesAll) {
        // Collected first, since deleting inside the loop would change the entries it is walking
        // through. Keys that a newer change has written can't be claimed and stay.
        std::vector<std::string> surplus;
        for (const auto& [key, text] : formatter.GetAllData()) {
            if (!change.texts.Contains(key) && Claim(key, change.number)) surplus.push_back(key);
        }
        for (const std::string& key : surplus) formatter.DeleteKey(key);
        // A newer change of the whole content may have been written already, and its higher number
        // must stand.
        wholeContentNumber = std::max(wholeContentNumber, change.number);
    }
    std::vector<std::string> written;
    for (auto& [key, text] : change.texts) {
        if (!Claim(key, change.number)) continue;
        formatter.SetData(key, std::move(text));
        written.push_back(key);
    }
    // Called even if every key was overtaken, so the caller still gets an answer.
    provider->SaveProperties(written, std::move(callback));
}

// Whether the change may touch the key; no older one may from then on.
bool DictionaryDataContainer::Claim(const std::string& key, Number number) {
    Number& written = histories[key].written;
    // Equal numbers pass, so a full save with number 6 can set wholeContentNumber to 6 and then
    // still claim its own keys. A late save with number 5 is refused even for a key that was never
    // written.
    if (number < std::max(written, wholeContentNumber)) return false;
    written = number;
    return true;
}

} // namespace Nembrio::Data
