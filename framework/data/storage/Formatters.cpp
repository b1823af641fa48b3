#include "framework/data/storage/Formatters.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"

#include <cstring>

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(DictionaryProviderFormatter) {
    c.Base<Described>();
}
DESCRIBE(DictionaryContainerFormatter) {
    c.Base<DictionaryProviderFormatter>();
}
DESCRIBE(StringContainerToDictionaryProviderFormatter) {
    c.Base<DictionaryProviderFormatter>();
}

namespace {

// Bytes of the longest start of the text that has whole characters and at most so many 16-bit units.
std::size_t FittingBytes(std::string_view text, std::size_t maxUnits) {
    // Nearly all text is Base64, which can be passed eight letters at a time.
    std::size_t end = 0;
    for (std::uint64_t letters; end + sizeof letters <= std::min(text.size(), maxUnits);
         end += sizeof letters) {
        std::memcpy(&letters, text.data() + end, sizeof letters);
        if (letters & 0x8080'8080'8080'8080) break;
    }
    for (std::size_t units = end, next = end; end < text.size(); end = next) {
        units += NextCodePoint(text, next) > 0xFFFF ? 2 : 1;
        if (units > maxUnits) break;
    }
    return end;
}

} // namespace

void DictionaryProviderFormatter::SetAllData(Entries entries) {
    for (const auto& [key, text] : cache) {
        if (!entries.Contains(key)) keysToRemove.push_back(key);
    }
    cache = std::move(entries);
}

void DictionaryProviderFormatter::SetData(const std::string& key, std::string text) {
    cache.Set(key, std::move(text));
}

void DictionaryProviderFormatter::DeleteKey(const std::string& key) {
    if (cache.Erase(key)) keysToRemove.push_back(key);
}

std::vector<std::string> DictionaryProviderFormatter::TakeKeysToRemove() {
    std::erase_if(keysToRemove, [&](const std::string& key) { return cache.Contains(key); }); // are back
    return std::exchange(keysToRemove, {});
}

void StringContainerToDictionaryProviderFormatter::PushData(std::string_view text,
                                                            const std::string& dataIdentifier) {
    Entries chunks;
    while (!text.empty()) {
        std::size_t length = FittingBytes(text, MaxStringLength);
        chunks.Add(Format(DataKeyFormat, dataIdentifier, chunks.Size()), std::string(text.substr(0, length)));
        text.remove_prefix(length);
    }
    SetAllData(std::move(chunks));
}

std::string StringContainerToDictionaryProviderFormatter::PullData() const {
    std::vector<const Entries::value_type*> chunks;
    std::size_t length = 0;
    for (const Entries::value_type& chunk : GetAllData()) {
        chunks.push_back(&chunk);
        length += chunk.second.size();
    }
    // The keys differ only in their number, and of two numbers the shorter one is the smaller.
    std::ranges::sort(chunks, {}, [](const Entries::value_type* chunk) {
        return std::pair(chunk->first.size(), std::string_view(chunk->first));
    });
    std::string text;
    text.reserve(length);
    for (const Entries::value_type* chunk : chunks) text += chunk->second;
    return text;
}

} // namespace Nembrio::Data
