#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/localization/ILanguageChangeObserver.h"
#include "framework/ui/localization/LocalizedText.h"

namespace Nembrio::Localization {

// Base of components that need a text in the player's language for something else than a label.
class LocalizedTextComponent : public engine::Component, public ILanguageChangeObserver {
    DESCRIBED(LocalizedTextComponent)

public:
    LocalizedText& Text() const { return *localizedText; }
    bool RegisteredInLocalizationService() const { return isRegistered; }

    void OnStarted() override;
    void OnDestroyed() override { Deinitialize(); }

protected:
    virtual void Initialize();
    virtual void Deinitialize();
    virtual void TextUpdated() = 0; // may come more than once for one change

private:
    void OnRegisteredToLanguageChanges() override { isRegistered = true; }
    void OnUnregisteredFromLanguageChanges() override { isRegistered = false; }
    void OnLanguageChanged(const engine::Ref<ILanguage>&) override { Refresh(); }
    void Refresh();

    engine::Ref<LocalizedText> localizedText = engine::Make<LocalizedText>();
    bool isRegistered = false;
};

} // namespace Nembrio::Localization
