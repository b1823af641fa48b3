/*
 * Builds one row for each property key of the profile and fills it with the value of the player
 * whom the profile window shows. OnStarted finds that window, spawns the rows from the template
 * and fills them; a later enabling only refills the rows that already stand. Values come from
 * PropertyManager, and StatisticText turns them into text.
 */
#include "game/player/panels/PlayerPropertiesPanel.h"

#include "engine/base/Format.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "framework/ui/localization/ShownDistance.h"
#include "game/common/properties/PropertyManager.h"
#include "game/player/profile/DistanceMeter.h"
#include "game/player/profile/PlayerProfileConfigNode.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/player/profile/UIPlayerProfileWindow.h"
#include "game/ui/labels/KeyValueLabel.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Localization::PlayersCulture;

DESCRIBE(PlayerPropertiesPanel) {
    c.Base<Component>().FIELD(labelTemplate).FIELD(labels).FIELD(uIPlayerProfileWindow);
}

DESCRIBE(PlayerPropertiesColumn) {
    c.Base<Component>().FIELD(labelTemplate).FIELD(labels);
}

namespace {

std::string StatisticText(const std::string& key, const PropertyValue& value) {
    // The float is taken as metres: 12500 goes on as 12.5, and ShownDistance gives both number and
    // unit, so the property's own suffix plays no part here.
    if (auto* metres = std::get_if<float>(&value)) { // all that comes in fractions
        const auto distance = Nembrio::Localization::ShownDistance::Of(*metres / 1000);
        return Format(PlayersCulture(), "{0,12:N2} {1}", distance.number, distance.unit);
    }
    std::string suffix = PropertyManager::GetPropertySuffix(key); // a unit, or the key of its text
    // The suffix is both the key and the target, so a localized text takes the place of its key.
    Core::Localization()->TryGetString(suffix, suffix);
    if (auto* count = std::get_if<int>(&value))
        return Format(PlayersCulture(), "{0,12:N0} {1}", *count, suffix);
    // What is neither float nor int is printed as it is held, without suffix or padding.
    return std::visit([](const auto& held) { return Format("{0}", held); }, value);
}

} // namespace

void PlayerPropertiesPanel::OnStarted() {
    if (!uIPlayerProfileWindow) uIPlayerProfileWindow = GetAbove<UIPlayerProfileWindow>();
    SpawnLabels(PlayerProfileManager::GetPropertyKeys());
    RefreshProperties();
}

RoomPlayer PlayerPropertiesPanel::ShownPlayer() const {
    // Null stands for the local player, so a panel without a window shows his own statistics.
    return uIPlayerProfileWindow ? uIPlayerProfileWindow->Player() : nullptr;
}

void PlayerPropertiesPanel::SpawnLabels(const std::vector<std::string>& keys) {
    // Clearing first keeps a second call from doubling the rows.
    DestroyLabels();
    // The placeholder stands until RefreshProperties writes over it, and stays in a row that the
    // refresh does not reach.
    for (const std::string& key : keys) SpawnLabel(key, "DefaultValue");
}

void PlayerPropertiesPanel::SpawnLabel(const std::string& key, std::string_view value) {
    Handle<KeyValueLabel> row = labelTemplate->Create(&Object())->Get<KeyValueLabel>();
    row->Object().SetName(key + "Label");
    row->key = key;
    row->SetLabels(PropertyManager::GetPropertyDisplayName(key), value);
    // This comes after SetLabels so that the localized text replaces the display name, which
    // remains only where the property has no locale key.
    if (std::string localeKey = PropertyManager::GetPropertyLocaleKey(key); !localeKey.empty())
        row->keyLabel->SetText(localeKey);
    // The loop runs on after a match, so of several entries for one key the last with an icon path
    // wins.
    for (const Ref<ConfigPropertyLabel>& entry : PlayerProfileConfigNode::Config()->profileProperties)
        if (entry->propertyKey == key && row->icon && !entry->iconPath.empty())
            row->icon->SetSprite(resources.Load<Sprite>(entry->iconPath));
    labels.push_back(row);
}

void PlayerPropertiesPanel::RefreshProperties() {
    if (labels.empty()) return;
    // The car's meter holds back metres between its handovers. Without this call the distance read
    // below would lag behind the drive.
    if (Handle<CompoundVehicle> car = PlayersCar::Vehicle())
        if (Handle<DistanceMeter> meter = car->Get<DistanceMeter>()) meter->HandOver();

    for (const Handle<KeyValueLabel>& row : labels) {
        if (PropertyManager::GetPropertyType(row->key) == PropertyType::NONE) return;
        PropertyValue value = PropertyManager::LoadMultiPlayerProperty(ShownPlayer(), row->key);
        row->valueLabel->SetTextDirectly(StatisticText(row->key, value));
    }
}

void PlayerPropertiesPanel::DestroyLabels() {
    // The list is emptied before the rows are destroyed, and a row that is already gone is
    // skipped.
    for (const Handle<KeyValueLabel>& row : std::exchange(labels, {}))
        if (row) row->Object().Destroy();
}

} // namespace Lotmark
