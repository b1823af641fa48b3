#pragma once

#include "engine/base/Ref.h"

namespace Nembrio::Localization {

class ILanguage;

// A described object that shows texts and follows the language. Observers hear of a change before the
// listeners of LanguageChanged, in no certain order.
class ILanguageChangeObserver {
public:
    virtual ~ILanguageChangeObserver() = default;

    virtual void OnRegisteredToLanguageChanges() {}
    virtual void OnUnregisteredFromLanguageChanges() {}
    virtual void OnLanguageChanged(const engine::Ref<ILanguage>& language) = 0;
};

} // namespace Nembrio::Localization
