/*
 * Groups the social parts behind one interface and passes starting and stopping on to them. The
 * accessors return references to members, so these live as long as this object. The share panels
 * belong to no part and only write a log line.
 */
#pragma once

#include "framework/core/logging/Log.h"
#include "framework/plugins/testplugins/Facebook.h"
#include "framework/plugins/testplugins/Messengers.h"
#include "framework/plugins/testplugins/Rating.h"

namespace Nembrio::TestPlugins {

// The five social test parts.
class SocialPlugins : public Plugins::ISocial {
public:
    Plugins::IFacebook& Facebook() override { return facebook; }
    Plugins::ISms& Sms() override { return sms; }
    Plugins::IMail& Mail() override { return mail; }
    Plugins::IWhatsapp& Whatsapp() override { return whatsapp; }
    Plugins::IRating& Rating() override { return rating; }

    void Initialize() override {
        for (IPlugin* part : Parts()) part->Initialize();
    }
    void Deinitialize() override {
        for (IPlugin* part : Parts()) part->Deinitialize();
    }

    void OpenSharePanel(const Plugins::Texts&, const std::string&, engine::Vector2) override {
        Log::Info("Open Share Panel");
    }
    void OpenSharePanel(const std::string&, engine::Handle<engine::Texture>, const std::string&) override {
        Log::Info("Open Share Panel With Texture");
    }

private:
    // Starting and stopping both follow this order. A new part has to be added here, with the
    // array size raised, or it never gets its node.
    std::array<IPlugin*, 5> Parts() { return {&facebook, &sms, &mail, &whatsapp, &rating}; }

    // The namespace is spelled out because the accessors above have the same names as the types
    // and hide them inside the class.
    TestPlugins::Facebook facebook;
    TestPlugins::Sms sms;
    TestPlugins::Mail mail;
    TestPlugins::Whatsapp whatsapp;
    TestPlugins::Rating rating;
};

} // namespace Nembrio::TestPlugins
