#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/worker/Semaphore.h"
#include "framework/ui/localization/LocalizedEntry.h"

namespace Nembrio::Localization {

// A text with parameters, each of them a key or a raw text. It keeps its result until it is marked dirty.
//
//     engine::Ref<LocalizedText> price = engine::Make<LocalizedText>("shop.price");
//     price->SetRawStringParameter(0, "500");
//     price->SetLocalizedStringParameter(1, "currency.coins");
class LocalizedText : public engine::Described {
    DESCRIBED(LocalizedText)

public:
    using Entries = std::vector<LocalizedEntry>;

    LocalizedText() = default;
    explicit LocalizedText(std::string text, bool isKey = true, Entries parameters = {});
    LocalizedText(std::string key, Entries parameters);
    explicit LocalizedText(LocalizedEntry entry, Entries parameters = {});

    const std::string& Value();                           // made anew first when it is dirty
    const std::string& ToString() const { return value; } // as it was made last
    const LocalizedEntry& Entry() const { return localizedEntry; }
    std::vector<std::string> Parameters() const; // in the active language

    void SetLocalizedStringKey(std::string key);
    void SetRawString(std::string text);
    // Parameters that are skipped stay empty.
    void SetLocalizedStringParameter(int index, std::string key);
    void SetRawStringParameter(int index, std::string text);

    // Between these two, any number of changes make the text only once.
    void BeginBatchEdit();
    void EndBatchEdit();
    void MarkDirty();

    engine::Event<> BecameDirty;
    engine::Event<> ValueUpdated;

private:
    void SetParameterValue(int index, std::string text, bool isKey);
    void UpdateValue();

    LocalizedEntry localizedEntry;
    Entries localizedTextParams;
    bool isDirty = true;
    Semaphore batchEditingSemaphore;
    std::string value;
};

} // namespace Nembrio::Localization
