/*
 * Builds a text from an entry and its parameters and keeps the result until something changes.
 * Each public setter stores its entry and calls MarkDirty, which translates at once unless a batch
 * is open. In a batch the text stays dirty until EndBatchEdit finds the semaphore unlocked, or
 * until Value is asked for sooner.
 */
#include "framework/ui/localization/LocalizedText.h"

#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Translation.h"

namespace Nembrio::Localization {

using namespace engine;

DESCRIBE(LocalizedText) {
    c.FIELD(localizedEntry).FIELD(localizedTextParams);
}

LocalizedText::LocalizedText(std::string text, bool isKey, Entries parameters)
    : LocalizedText(LocalizedEntry(std::move(text), isKey), std::move(parameters)) {}

LocalizedText::LocalizedText(std::string key, Entries parameters)
    : LocalizedText(std::move(key), true, std::move(parameters)) {}

LocalizedText::LocalizedText(LocalizedEntry entry, Entries parameters)
    : localizedEntry(std::move(entry)), localizedTextParams(std::move(parameters)) {}

const std::string& LocalizedText::Value() {
    if (isDirty) UpdateValue();
    return value;
}

std::vector<std::string> LocalizedText::Parameters() const {
    std::vector<std::string> values;
    for (const LocalizedEntry& parameter : localizedTextParams) values.push_back(parameter.Value());
    return values;
}

void LocalizedText::SetLocalizedStringKey(std::string key) {
    localizedEntry.Set(std::move(key), true);
    MarkDirty();
}

void LocalizedText::SetRawString(std::string text) {
    localizedEntry.Set(std::move(text), false);
    MarkDirty();
}

void LocalizedText::SetLocalizedStringParameter(int index, std::string key) {
    SetParameterValue(index, std::move(key), true);
    MarkDirty();
}

void LocalizedText::SetRawStringParameter(int index, std::string text) {
    SetParameterValue(index, std::move(text), false);
    MarkDirty();
}

void LocalizedText::SetParameterValue(int index, std::string text, bool isKey) {
    if (index < 0) return Exceptions::Throw(std::invalid_argument("Index has to be greater than 0"));
    // The list grows to reach the index: with one parameter stored, index 2 makes it three long
    // and leaves entry 1 as a default one.
    if (index >= std::ssize(localizedTextParams)) localizedTextParams.resize(std::size_t(index) + 1);
    localizedTextParams[std::size_t(index)].Set(std::move(text), isKey);
}

void LocalizedText::BeginBatchEdit() {
    batchEditingSemaphore.Raise();
}

void LocalizedText::EndBatchEdit() {
    batchEditingSemaphore.Release();
    if (isDirty && batchEditingSemaphore.IsUnlocked()) UpdateValue();
}

void LocalizedText::MarkDirty() {
    isDirty = true;
    // Raised on every call, even in a batch, and before the new text is made, so a listener still
    // gets the old one from ToString.
    BecameDirty.Raise();
    if (batchEditingSemaphore.IsUnlocked()) UpdateValue();
}

void LocalizedText::UpdateValue() {
    try {
        value = Translate(localizedEntry.KeyOrText(), localizedEntry.isValueLocalizedStringKey, Parameters());
    } catch (const FormatError& error) {
        Log::ErrorFormat(
            "Incorrect parameters count ({0}) in LocalizedText using localized string key \"{1}\". "
            "FormatException message: {2}",
            localizedTextParams.size(), localizedEntry.localizedStringKey, error.what());
        // Falls back to the entry without its parameters. The flag is cleared after this too, so
        // the same failure is not repeated until the next change.
        value = localizedEntry.Value();
    }
    // Cleared before the event, so that a listener that calls Value gets the new text and starts
    // no second update.
    isDirty = false;
    ValueUpdated.Raise();
}

} // namespace Nembrio::Localization
