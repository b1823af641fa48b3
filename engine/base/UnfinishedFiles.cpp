#include "engine/base/UnfinishedFiles.h"

namespace engine {

namespace {

// The names that WriteBytes gives: FILE.PROCESS.new
bool IsUnfinished(std::string_view name) {
    constexpr std::string_view ending = ".new", digits = "0123456789";
    if (!name.ends_with(ending)) return false;
    name.remove_suffix(ending.size());
    const std::size_t dot = name.find_last_not_of(digits);
    return dot != name.npos && dot > 0 && name[dot] == '.' && dot + 1 < name.size();
}

} // namespace

void DeleteUnfinishedFiles(const Path& folder) {
    for (const std::string& name : List(folder)) {
        const bool isFile = Length(folder / name).has_value();
        if (isFile && IsUnfinished(name)) (void)Delete(folder / name);
    }
}

} // namespace engine
