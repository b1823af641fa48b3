#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/services/RunningService.h"
#include "game/common/properties/BrimHoltProperty.h"

namespace Nembrio::Networking {
class IPlayer;
}

namespace Lotmark {

class MiscConfigNode;

// The saved values of the player, by key. A key that the configuration defines has its type and default from
// there, and may be shown to the room. Any other is free: its first use fixes the type, and each app scenario
// has its own value. A value of the wrong type is an error in the log, and reads as zero.
//
//     int stars = PropertyManager::Load<int>("hatch_Stars");
//     PropertyManager::Save("WasNameChosen", true);
class PropertyManager : public Nembrio::RunningService<PropertyManager> {
    DESCRIBED(PropertyManager)

public:
    using Player = engine::Ref<Nembrio::Networking::IPlayer>;
    using Definitions = std::vector<engine::Ref<BrimHoltProperty>>;

    // With its dependency applied. A free key without a value gets the zero of `forceType`; without that it
    // reads as the empty text, and nothing is stored.
    static PropertyValue Load(std::string_view key, PropertyType forceType = PropertyType::NONE);
    template <class T>
    static T Load(std::string_view key) {
        return Take<T>(key, Load(key, TypeOf(T())));
    }
    // `forceMulti` shows a defined key to the room although its definition doesn't ask for that.
    static void Save(std::string_view key, const PropertyValue& value,
                     PropertyType forceType = PropertyType::NONE, bool forceMulti = false);
    static void WriteConfigProperty(const BrimHoltProperty& property, const PropertyValue& value,
                                    bool forceMulti);
    // Both add to the stored value, and answer what is read afterwards.
    static int ChangeIntValueBy(std::string_view key, int amount);
    static float ChangeFloatValueBy(std::string_view key, float amount, bool forceMulti = false);

    // What a player shows to the room; zero when that is missing or of another type. No player is the local
    // one.
    static PropertyValue LoadMultiPlayerProperty(const Player& player, std::string_view key);
    template <class T>
    static T LoadMultiPlayerProperty(const Player& player, std::string_view key) {
        return player ? Take<T>(key, LoadFromRoom(*player, key, TypeOf(T()))) : Load<T>(key);
    }
    static void UpdateMultiPlayerProperties();                   // shows the room all that it may see
    static void SaveMultiplayerPropertiesToLocal(Player player); // keeps what the room may change

    static Definitions Properties();
    static void SetProperties(const Definitions& definitions); // of two with one id the first counts
    static engine::Ref<BrimHoltProperty> GetBrimHoltProperty(std::string_view key); // none for a free key
    static PropertyType GetPropertyTypeEnum(std::string_view key);                  // NONE for a free key
    static PropertyType GetPropertyType(std::string_view key); // also of a free key that has a value
    static std::string GetDirectKey(std::string_view key);     // under which the data service keeps it

    // For showing a property; empty for a free key.
    static std::string GetPropertyDisplayName(std::string_view key);
    static std::string GetPropertyLocaleKey(std::string_view key);
    static std::string GetPropertySuffix(std::string_view key);

    static int ApplyIntValueDependency(std::string_view key, int value);
    static float ApplyFloatValueDependency(std::string_view key, float value);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    template <class T>
    static T Take(std::string_view key, PropertyValue value) {
        if (T* held = std::get_if<T>(&value)) return std::move(*held);
        ReportWrongType(key, TypeOf(value), TypeOf(T()));
        return T();
    }
    static void ReportWrongType(std::string_view key, PropertyType has, PropertyType wanted);

    static const BrimHoltProperty* Find(std::string_view key);
    static std::string_view FreeKey(std::string_view key); // good until the next call
    static PropertyValue LoadStored(std::string_view key, const BrimHoltProperty* definition,
                                    PropertyType forceType);
    template <class T>
    static T ApplyDependency(const BrimHoltProperty* definition, T value);

    static PropertyValue LoadFromRoom(const Nembrio::Networking::IPlayer& player, std::string_view key,
                                      PropertyType type);
    static void ShowToRoom(const std::string& key, const PropertyValue& value);
    void HandlePlayerConnected(const Player& player);
    void HandlePlayerDisconnected(const Player& player);
    void HandleLeftRoom();

    engine::OrderedMap<std::string, engine::Ref<BrimHoltProperty>> properties;
    engine::Ref<MiscConfigNode> settings; // which decide on the prefix
    std::string scenarioPrefix;
    Player localPlayer; // while in a room; the connection is gone by the time its end is told
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark
