/*
 * Holds the social parts by value and hands them out by reference, so they live as long as this
 * object. To the plug-ins service it is a single part, whose Initialize and Deinitialize reach
 * those inside it.
 */
#pragma once

#include "pluginmanager/bridges/Facebook.h"
#include "pluginmanager/bridges/Messengers.h"
#include "pluginmanager/bridges/Rating.h"

namespace PM::CoreModule {

// The five ways to other people.
class SocialPlugins : public Nembrio::Plugins::ISocial {
public:
    Nembrio::Plugins::IFacebook& Facebook() override { return facebook; }
    Nembrio::Plugins::ISms& Sms() override { return sms; }
    Nembrio::Plugins::IMail& Mail() override { return mail; }
    Nembrio::Plugins::IWhatsapp& Whatsapp() override { return whatsapp; }
    Nembrio::Plugins::IRating& Rating() override { return rating; }

    void Initialize() override;
    void Deinitialize() override;

    void OpenSharePanel(const Nembrio::Plugins::Texts& messages, const std::string& mailTitle,
                        engine::Vector2 screenPosition) override;
    void OpenSharePanel(const std::string& message, engine::Handle<engine::Texture> picture,
                        const std::string& mailTitle) override;

private:
    // The namespace is needed because the accessors above have the same names as these classes and
    // hide them.
    CoreModule::Facebook facebook;
    CoreModule::Sms sms;
    CoreModule::Mail mail;
    CoreModule::Whatsapp whatsapp;
    CoreModule::Rating rating;
};

} // namespace PM::CoreModule
