#pragma once

#include "framework/data/containers/DataContainer.h"

namespace Nembrio::Data {

// Keeps all its records in one text, so that any change encodes them all.
class StringSerializedDataContainer : public DataContainer {
    DESCRIBED(StringSerializedDataContainer)

public:
    using DataContainer::DataContainer;

    Loaded LoadAll() override;
    engine::Ref<PropertyData> Load(const std::string& key) override;
    void SaveAll(const RecordList& records, bool isImmediate, SaveCallback callback) override;
    void SaveProperties(const RecordList& records, bool isImmediate, SaveCallback callback) override;
    void DeleteProperties(const std::vector<std::string>& keys, bool isImmediate, Callback callback) override;

private:
    void ForgetRecords() override { cache = engine::Make<Records>(); }
    StringContainerToDictionaryProviderFormatter& Formatter() const;
    const char* FindGap();
    bool EnsureLoaded();
    void SaveCache(bool isImmediate, SaveCallback callback);

    engine::Ref<Records> cache; // as last loaded or handed over; none before that and after a failed load
};

} // namespace Nembrio::Data
