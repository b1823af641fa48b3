#pragma once

#include "framework/plugins/interfaces/ISocial.h"

// The parts that hand a message to another program.
namespace PM::CoreModule {

class Whatsapp : public Nembrio::Plugins::IWhatsapp {
public:
    bool IsAvailable() const override;
    void SendMessage(const std::string& message) override;
};

// The plug-in manager offers no mails any more: each call is an error.
class Mail : public Nembrio::Plugins::IMail {
public:
    void ShowComposer(const std::string& toAddress, const std::string& subject, const std::string& text,
                      bool isHtml) override;
    void ShowComposer(const std::string& toAddress, const std::string& subject, const std::string& text,
                      const std::string& imageUrl) override;
};

// Nor does it offer text messages.
class Sms : public Nembrio::Plugins::ISms {
public:
    bool IsAvailable() const override;
    bool ShowComposer(const std::string& body) override;
    bool ShowComposer(const Nembrio::Plugins::Texts& recipients, const std::string& body) override;
};

} // namespace PM::CoreModule
