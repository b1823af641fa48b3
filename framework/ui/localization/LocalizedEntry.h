#pragma once

#include <string>

namespace Nembrio::Localization {

// The key of a text, or a raw text that is the same in all languages.
struct LocalizedEntry {
    LocalizedEntry() = default;
    explicit LocalizedEntry(std::string text, bool isKey = true) { Set(std::move(text), isKey); }

    void Set(std::string text, bool isKey); // the field of the other kind stays as it is
    std::string Value() const;              // in the active language
    const std::string& KeyOrText() const {
        return isValueLocalizedStringKey ? localizedStringKey : rawString;
    }

    bool isValueLocalizedStringKey = true;
    std::string localizedStringKey;
    std::string rawString;
};

} // namespace Nembrio::Localization
