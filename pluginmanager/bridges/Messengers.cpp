/*
 * WhatsApp calls go on to the plug-in manager, while each call for a mail or a text message ends
 * in one shared refusal that reports a logic error.
 */
#include "pluginmanager/bridges/Messengers.h"

#include "framework/core/diagnostics/Exceptions.h"
#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

namespace {

// The result lets the bool methods refuse in one statement: if Throw returns, they answer false.
bool Refuse() {
    Nembrio::Exceptions::Throw(std::logic_error("This method is no longer available in Plugin Manager"));
    return false;
}

} // namespace

bool Whatsapp::IsAvailable() const {
    return PluginManager::IsWhatsAppAvailable();
}

void Whatsapp::SendMessage(const std::string& message) {
    PluginManager::SendWhatsAppMessage(message);
}

void Mail::ShowComposer(const std::string&, const std::string&, const std::string&, bool) {
    Refuse();
}

void Mail::ShowComposer(const std::string&, const std::string&, const std::string&, const std::string&) {
    Refuse();
}

// Asking is refused like sending, so this can't serve as a quiet check before ShowComposer.
bool Sms::IsAvailable() const {
    return Refuse();
}

bool Sms::ShowComposer(const std::string&) {
    return Refuse();
}

bool Sms::ShowComposer(const Nembrio::Plugins::Texts&, const std::string&) {
    return Refuse();
}

} // namespace PM::CoreModule
