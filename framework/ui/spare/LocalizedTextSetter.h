#pragma once

#include "framework/core/events/Event.h"
#include "framework/ui/spare/LocalizedTextComponent.h"

namespace Nembrio::Localization::Internal {

// Hands its text, whenever it changes, to the methods that a template names.
class LocalizedTextSetter : public LocalizedTextComponent {
    DESCRIBED(LocalizedTextSetter)

public:
    Events::Event<std::string> textChanged;

protected:
    void Initialize() override;
    void TextUpdated() override { textChanged.Execute(Text().Value()); }

private:
    std::string localizedStringKey; // of older templates; moves into the text
};

} // namespace Nembrio::Localization::Internal
