/*
 * Shows a message's text either through its localization key or raw, and builds the message kinds
 * that start from raw strings or from a followed property.
 */
#include "game/ui/messages/MessageBase.h"

#include "engine/base/Number.h"
#include "framework/ui/localization/Label.h"
#include "game/common/properties/SharedProperties.h"

namespace Lotmark {

using namespace engine;

void TextParams::ShowIn(Nembrio::UI::Label& label) const {
    isLocalized ? label.SetText(text, textParams) : label.SetTextDirectly(text, textParams);
}

MessageInfo::MessageInfo(std::string rawHeader, std::string rawText) : MessageBase(std::move(rawText)) {
    SetHeaderDirectly(std::move(rawHeader));
}

MessagePoints::MessagePoints(int number, std::string rawHeader, std::string rawText)
    : MessageInfo(std::move(rawHeader), std::move(rawText)), points(ToText(number)) {}

UpdatingBase::UpdatingBase() : UpdatingBase(SharedProperties::UpdatingText()) {}

// The base is initialized before the member, so the value is read before the reference is moved
// away. The message's own text is a copy from that moment; later changes are found through
// updatingText.
UpdatingBase::UpdatingBase(Ref<Nembrio::SmartProperty<std::string>> followed)
    : MessageBase(followed->Value()), updatingText(std::move(followed)) {}

} // namespace Lotmark
