/*
 * Stores a key or a raw text in the field of its kind and translates the one that is in use.
 */
#include "framework/ui/localization/LocalizedEntry.h"

#include "engine/reflect/Describe.h"
#include "framework/ui/localization/Translation.h"

namespace Nembrio::Localization {

DESCRIBE(LocalizedEntry) {
    c.FIELD(isValueLocalizedStringKey).FIELD(localizedStringKey).FIELD(rawString);
}

void LocalizedEntry::Set(std::string text, bool isKey) {
    isValueLocalizedStringKey = isKey;
    (isKey ? localizedStringKey : rawString) = std::move(text);
}

// Translated anew at each call, so the result follows a change of language.
std::string LocalizedEntry::Value() const {
    return Translate(KeyOrText(), isValueLocalizedStringKey);
}

} // namespace Nembrio::Localization
