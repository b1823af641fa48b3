#pragma once

#include "engine/reflect/Describe.h"

namespace Nembrio::Data {

// The stored texts of one container in memory, by their keys without the profile. The container changes
// them, its provider reads and writes them.
class DictionaryProviderFormatter : public engine::Described {
    DESCRIBED(DictionaryProviderFormatter)

public:
    using Entries = engine::OrderedMap<std::string, std::string>;

    const Entries& GetAllData() const { return cache; }
    const std::string* GetData(std::string_view key) const { return cache.Find(key); }
    void SetAllData(Entries entries);
    void SetData(const std::string& key, std::string text);
    void DeleteKey(const std::string& key);

    // The keys that have gone since the last call, for the provider to delete.
    std::vector<std::string> TakeKeysToRemove();

private:
    Entries cache;
    std::vector<std::string> keysToRemove;
};

// Stores each property under its own key.
class DictionaryContainerFormatter : public DictionaryProviderFormatter {
    DESCRIBED(DictionaryContainerFormatter)
};

// Stores a whole container as one text, in numbered chunks.
class StringContainerToDictionaryProviderFormatter : public DictionaryProviderFormatter {
    DESCRIBED(StringContainerToDictionaryProviderFormatter)

public:
    static constexpr std::size_t MaxStringLength = 262'139; // 16-bit units
    static constexpr const char* DataKeyFormat = "chunk_{0}_{1}";

    void PushData(std::string_view text, const std::string& dataIdentifier);
    std::string PullData() const;
};

} // namespace Nembrio::Data
