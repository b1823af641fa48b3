#pragma once

#include "framework/core/logging/Log.h"
#include "framework/plugins/interfaces/ISocial.h"
#include "framework/plugins/testplugins/TestPart.h"

// The parts that would hand a message to another program. None of them sends anything.
namespace Nembrio::TestPlugins {

// Answers as the configuration says.
class Sms : public TestPart<Plugins::ISms> {
public:
    bool IsAvailable() const override { return node && node->social.sms.isAvailable; }
    bool ShowComposer(const std::string&) override { return node && node->social.sms.showComposerResult; }
    bool ShowComposer(const Plugins::Texts&, const std::string& body) override { return ShowComposer(body); }
};

// Writes the mail into the log.
class Mail : public Plugins::IMail {
public:
    void ShowComposer(const std::string& toAddress, const std::string& subject, const std::string& text,
                      bool isHtml) override {
        Log::InfoFormat("Show Mail composer. Address: {0}, Subject: {1}, Text: {2}, HTML: {3}", toAddress,
                        subject, text, isHtml);
    }
    void ShowComposer(const std::string& toAddress, const std::string& subject, const std::string& text,
                      const std::string& imageUrl) override {
        Log::InfoFormat("Show Mail composer. Address: {0}, Subject: {1}, Text: {2}, imageUrl: {3}", toAddress,
                        subject, text, imageUrl);
    }
};

// Writes the message into the log.
class Whatsapp : public TestPart<Plugins::IWhatsapp> {
public:
    bool IsAvailable() const override { return node && node->social.whatsapp.isAvailable; }
    void SendMessage(const std::string& message) override {
        Log::InfoFormat("Send WhatsApp message: {0}", message);
    }
};

} // namespace Nembrio::TestPlugins
