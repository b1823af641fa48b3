#pragma once

#include "framework/core/config/ExternalUpdates.h"
#include "framework/core/serialization/IDeserializationCallback.h"

#include "engine/base/Event.h"
#include "engine/reflect/Describe.h"

namespace Nembrio::Config {

// The settings of one service or feature: its described fields are read from one key of the configuration.
//
//     class RadioConfig : public ConfigNode {
//         DESCRIBED(RadioConfig)
//     public:
//         std::string Key() const override { return "radio"; }
//         float volume = 0.5f;    // for when the configuration doesn't say
//     };
//     engine::Ref<RadioConfig> settings = Core::Config()->GetDeserializedPropertyTree<RadioConfig>("radio");
//
// A patch from outside may change the fields at any time. Whoever has copied them listens to
// UpdatedExternally.
class ConfigNode : public engine::Described,
                   public Serialization::IDeserializationCallback,
                   public IExternalUpdateController,
                   public IExternalUpdateNotifier {
    DESCRIBED(ConfigNode)

public:
    virtual std::string Key() const = 0;
    virtual bool IsValid() const { return true; } // its values make sense together

    void OnDeserialization() override {} // the fields have been read
    bool WantsExternalUpdates() const override { return true; }
    void OnUpdatedExternally() final {
        OnContentExternallyUpdated();
        UpdatedExternally.Raise();
    }

    engine::Event<> UpdatedExternally;

protected:
    virtual void OnContentExternallyUpdated() {} // before the listeners hear of it
};

// A node whose key is the stored name of its class: "Nembrio.Ns.Name, Nembrio".
class JsonConfigNode : public ConfigNode {
    DESCRIBED(JsonConfigNode)

public:
    std::string Key() const final;
};

} // namespace Nembrio::Config
