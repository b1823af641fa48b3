/*
 * Stores a whole container as one encoded text, which reaches the provider in chunks by way of its
 * formatter. The records in the cache are the state that the methods share: LoadAll fills it from
 * storage, the saving and deleting methods change it, and SaveCache encodes it as a whole. Since a
 * change rewrites the whole text, one to a few records needs all the others too, so EnsureLoaded
 * loads them on demand. While the cache stays null, such a change is refused.
 */
#include "framework/data/containers/StringSerializedDataContainer.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(StringSerializedDataContainer) {
    c.Base<DataContainer>();
}

namespace {

// Answers whether there were any.
bool DropRecordsWithoutValue(Records& records) {
    std::size_t before = records.Size();
    // Erase gives the entry after the removed one, so the loop never goes on from an iterator that
    // is gone.
    for (auto entry = records.begin(); entry != records.end();)
        entry = entry->second && entry->second->property ? std::next(entry) : records.Erase(entry);
    return records.Size() < before;
}

} // namespace

DataContainer::Loaded StringSerializedDataContainer::LoadAll() {
    provider->LoadAll();
    const char* gap = FindGap();
    std::string text = Formatter().PullData();
    Loaded loaded;
    // Text with a gap is not decoded at all. The cache is dropped with it, so that a later partial
    // change can't mix older records into the storage.
    if (gap) {
        loaded.unreadable.push_back({std::move(text), gap});
        cache = nullptr;
        return loaded;
    }
    // No text means a new container and gives empty records; null records are kept for failure.
    loaded.records = text.empty() ? Make<Records>() : Deserialize<Records>(text, loaded.unreadable);
    if (loaded.records && DropRecordsWithoutValue(*loaded.records)) {
        loaded.unreadable.push_back({std::move(text), "a record has no property"});
        // Null rather than empty, or a text in which no record was usable would pass for a new
        // container.
        if (loaded.records->Empty()) loaded.records = nullptr;
    }
    cache = loaded.records;
    return loaded;
}

// What is wrong between the chunks and their list, if anything. Chunks without a list are loaded here, so
// that they can be dumped and cleared.
const char* StringSerializedDataContainer::FindGap() {
    const DictionaryProviderFormatter::Entries& chunks = Formatter().GetAllData();
    for (const auto& [key, text] : chunks) {
        if (text.empty()) return "a listed chunk is missing";
    }
    if (!chunks.Empty()) return nullptr;
    // A chunk that is found joins chunks, so the size keeps up with i. With two stored, loading 0
    // and 1 makes the size 2; loading 2 adds nothing, i becomes 3 and the loop ends.
    for (std::size_t i = 0; chunks.Size() == i; ++i)
        provider->Load(Format(Formatter().DataKeyFormat, provider->dataIdentifier, i));
    return chunks.Empty() ? nullptr : "the list of chunks is missing";
}

Ref<PropertyData> StringSerializedDataContainer::Load(const std::string& key) {
    const Ref<PropertyData>* record = EnsureLoaded() ? cache->Find(key) : nullptr;
    return record ? *record : nullptr;
}

void StringSerializedDataContainer::SaveAll(const RecordList& records, bool isImmediate,
                                            SaveCallback callback) {
    // Mostly these are the records of the last time.
    if (!cache || !std::ranges::equal(records, *cache, {}, {}, &Records::value_type::second)) {
        ForgetRecords();
        for (const Ref<PropertyData>& record : records) cache->Add(record->key, record);
    }
    SaveCache(isImmediate, std::move(callback));
}

void StringSerializedDataContainer::SaveProperties(const RecordList& records, bool isImmediate,
                                                   SaveCallback callback) {
    // Without the stored records, the new text would hold only those of this call and lose the
    // rest.
    if (!EnsureLoaded()) return Tell(callback, false, "The stored data could not be read.");
    for (const Ref<PropertyData>& record : records) cache->Set(record->key, record);
    SaveCache(isImmediate, std::move(callback));
}

void StringSerializedDataContainer::DeleteProperties(const std::vector<std::string>& keys, bool isImmediate,
                                                     Callback callback) {
    auto isHeld = [&](const std::string& key) { return cache->Contains(key); };
    // The cache must be there before isHeld reads it. One unknown key refuses the whole call
    // before anything is erased.
    if (!EnsureLoaded() || !std::ranges::all_of(keys, isHeld)) return Tell(callback, false);
    for (const std::string& key : keys) cache->Erase(key);
    SaveCache(isImmediate, [callback](bool succeeded, const std::string&) { Tell(callback, succeeded); });
}

StringContainerToDictionaryProviderFormatter& StringSerializedDataContainer::Formatter() const {
    return static_cast<StringContainerToDictionaryProviderFormatter&>(*provider->formatter);
}

bool StringSerializedDataContainer::EnsureLoaded() {
    if (!cache) Report(LoadAll().unreadable);
    return cache != nullptr;
}

void StringSerializedDataContainer::SaveCache(bool isImmediate, SaveCallback callback) {
    // The number is taken at the request, not when the encoding ends. If saves 5 and 6 are encoded
    // in reverse order, wholeContentNumber is already 6 when 5 arrives, and its older text is not
    // written.
    Serialize(*cache.Object(), isImmediate,
              [this, number = NextNumber(), callback](bool succeeded, std::string text) {
                  if (!succeeded) {
                      Log::Error("Unable to serialize data.");
                      return Tell(callback, false, text);
                  }
                  Callback stored = WithError(callback, ProviderSaveError);
                  // An overtaken save writes nothing, but answers only when the newer text is safe.
                  if (number < wholeContentNumber) return provider->SaveProperties({}, stored);
                  wholeContentNumber = number;
                  Formatter().PushData(text, provider->dataIdentifier);
                  provider->SaveAll(stored);
              });
}

} // namespace Nembrio::Data
