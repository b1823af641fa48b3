#pragma once

#include "framework/data/containers/DataContainer.h"

#include <unordered_map>

namespace Nembrio::Data {

// Keeps each record in a text of its own, under the key of its property.
class DictionaryDataContainer : public DataContainer {
    DESCRIBED(DictionaryDataContainer)

public:
    using DataContainer::DataContainer;

    Loaded LoadAll() override;
    engine::Ref<PropertyData> Load(const std::string& key) override;
    void SaveAll(const RecordList& records, bool isImmediate, SaveCallback callback) override;
    void SaveProperties(const RecordList& records, bool isImmediate, SaveCallback callback) override;
    void SaveProperty(const engine::Ref<PropertyData>& record, bool isImmediate,
                      SaveCallback callback) override;
    void DeleteProperties(const std::vector<std::string>& keys, bool isImmediate, Callback callback) override;

private:
    // A save on its way to the provider.
    struct Change {
        Number number = 0;
        bool replacesAll = false;
        const char* providerError = ProviderSaveError;
        DictionaryProviderFormatter::Entries texts = {};
        std::string encodingError = {};
        std::string refusal = {};
    };
    // The numbers of the last changes of one key.
    struct History {
        Number taken = 0;
        Number written = 0; // or deleted
    };

    void ForgetRecords() override { histories.clear(); }
    engine::Ref<PropertyData> Read(const std::string& text, std::vector<UnreadableText>& unreadable) const;
    void Save(const RecordList& records, Change start, bool isImmediate, SaveCallback callback);
    void Write(Change& change, Callback callback);
    bool Claim(const std::string& key, Number number);

    std::unordered_map<std::string, History> histories;
};

} // namespace Nembrio::Data
