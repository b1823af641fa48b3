/*
 * Gives each distinct name a lasting number and finds the name again by it. One table behind a
 * lock serves all threads; entries are never removed.
 */
#include "engine/render/PropertyId.h"

#include <mutex>
#include <unordered_map>
#include <vector>

namespace engine {
namespace {

struct NameTable {
    std::mutex lock;
    std::unordered_map<std::string, std::int32_t> numbers;
    std::vector<const std::string*> names = {nullptr};
};

NameTable& Table() {
    static auto* table = new NameTable; // static constants ask for it before main
    return *table;
}

} // namespace

PropertyId PropertyId::Of(std::string_view name) {
    NameTable& table = Table();
    std::lock_guard guard(table.lock);
    // The size of the list is the next number, 1 for the first name because slot 0 is taken. A
    // known name keeps its old number.
    auto [found, isNew] = table.numbers.emplace(name, std::int32_t(table.names.size()));
    // Keys of an unordered_map stay where they are when it grows, so this pointer and the
    // references from Name() remain valid.
    if (isNew) table.names.push_back(&found->first);
    return {found->second};
}

const std::string& PropertyId::Name() const {
    static const std::string none;
    if (number == 0) return none;
    NameTable& table = Table();
    std::lock_guard guard(table.lock);
    return *table.names.at(number);
}

} // namespace engine
