#include "framework/core/logging/CallCategories.h"

#include <mutex>
#include <shared_mutex>
#include <unordered_map>

namespace Nembrio::FilteredLogger {

namespace {

// Behind the bracket that closes the one at `start`.
std::size_t SkipBrackets(std::string_view text, std::size_t start) {
    char open = text[start];
    char close = open == '<' ? '>' : open == '{' ? '}' : ')';
    int depth = 0;
    for (std::size_t i = start; i < text.size(); ++i) {
        if (text[i] == open) ++depth;
        if (text[i] == close && --depth == 0) return i + 1;
    }
    return text.size();
}

// "virtual T* Ns::Class<T>::Method(int) const::<lambda()> [with T = int]" is Ns, Class, Method.
std::vector<std::string> NameParts(std::string_view signature) {
    std::vector<std::string> parts;
    std::string part;
    auto finish = [&] {
        if (!part.empty()) parts.push_back(std::move(part));
        part.clear();
    };
    for (std::size_t i = 0; i < signature.size();) {
        char c = signature[i];
        bool isNameCharacter = std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '~';
        if (isNameCharacter) {
            part += c;
        } else if (part == "operator") {
            break;
        } else if (c == '<' || c == '{' || (c == '(' && part == "decltype")) {
            i = SkipBrackets(signature, i);
            continue;
        } else if (c == '(') {
            break;
        } else if (c == ':') {
            finish();
        } else { // what stood before was the result's type
            parts.clear();
            part.clear();
        }
        ++i;
    }
    finish();
    return parts;
}

} // namespace

std::vector<std::string> CategoriesOfSignature(std::string_view signature) {
    std::vector<std::string> parts = NameParts(signature);
    if (parts.size() == 2) parts.pop_back(); // no namespace: the class alone
    std::vector<std::string> categories;
    for (const std::string& part : parts) {
        categories.push_back(categories.empty() ? part : categories.back() + "." + part);
    }
    return categories;
}

const std::vector<std::string>& CategoriesOf(const std::source_location& place) {
    static auto& lock = *new std::shared_mutex;
    static auto& known = *new std::unordered_map<const char*, std::vector<std::string>>;
    const char* signature = place.function_name();
    {
        std::shared_lock guard(lock);
        auto found = known.find(signature);
        if (found != known.end()) return found->second;
    }
    std::vector<std::string> categories = CategoriesOfSignature(signature);
    std::unique_lock guard(lock);
    return known.emplace(signature, std::move(categories)).first->second;
}

} // namespace Nembrio::FilteredLogger
