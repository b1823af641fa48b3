/*
 * Chooses the next configuration document from the keys of the present one. NamedBy goes through
 * the rules for tier, memory, device type and country in that order and takes the first that gives
 * a name; only after them do ADS_CAMPAIGN_URL and at last OVERRIDED_URL count. An empty name ends
 * the chain.
 */
#include "pluginmanager/config/Campaign.h"

#include "engine/base/JsonValue.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"

namespace PM {

using namespace engine;

namespace {

// The first tier with this country decides. Its campaign bears the name of the key that switches it on.
std::string ForTier(const TextMap& config, const std::string& country) {
    std::string tiers = ValueOf(config, "PM_TIERS");
    if (tiers.empty()) return "";
    try {
        JsonValue all = JsonValue::Read(tiers);
        for (const auto& [tier, countries] : all.Members()) {
            if (countries.Kind() != JsonKind::List) {
                PMLogger::Warning([&] { return "Cannot parse PM_TIERS: " + tier + " is no list"; });
                return "";
            }
            const std::vector<JsonValue>& listed = countries.Items();
            if (std::find(listed.begin(), listed.end(), JsonValue(country)) == listed.end()) continue;
            // For the tier "t2" this is "ADS_CAMPAIGN_T2"; the form with "_" behind it goes first.
            // If neither key is there, no later tier is tried and the next rule decides.
            std::string key = "ADS_CAMPAIGN_" + Culture().Upper(tier);
            if (config.Contains(key + "_")) return key + "_";
            return config.Contains(key) ? key : "";
        }
    } catch (const JsonError& error) {
        PMLogger::Warning([&] { return "Cannot parse PM_TIERS: " + std::string(error.what()); });
    }
    return "";
}

// For machines with at most so much memory; the largest limit with a campaign counts.
std::string ForMemory(const TextMap& config) {
    int memory = Device::Get<Machine>().MemoryMB();
    for (int limit : {4096, 2048, 1024, 512}) {
        std::string campaign = ValueOf(config, "ADS_CAMP_MEMORY_" + ToText(limit));
        // With 1500 MB, 4096 and 2048 qualify; 2048 is used only if the key for 4096 is missing or
        // empty. Above 4096 MB no limit fits.
        if (limit >= memory && !campaign.empty()) return campaign;
    }
    return "";
}

std::string ForDevice(const TextMap& config) {
    return ValueOf(config, "ADS_CAMPAIGN_" + Replace(PMNativeUtils::GetDeviceTypeString(), ",", "_"));
}

// Some countries have another campaign than the usual one.
std::string ForCountry(const TextMap& config, const std::string& country, const std::string& usual) {
    // The country keys only replace a campaign; without a usual one they are not looked at.
    if (usual.empty()) return "";
    std::string own = ValueOf(config, "LOCATION_CAMPAIGN_" + country);
    if (!own.empty()) return own;
    std::string shared = ValueOf(config, "LOCATION_CAMPAIGN");
    for (const std::string& listed : Split(ValueOf(config, "LOCATIONS_FOR_CHANGE_CAMPAIGN"), ";")) {
        // With "FR;DE" listed, DE gets the shared campaign unless LOCATION_CAMPAIGN_DE names one
        // of its own.
        if (!shared.empty() && EqualsIgnoringCase(listed, country)) return shared;
    }
    return usual;
}

} // namespace

Campaign Campaign::NamedBy(const TextMap& config) {
    std::string country = PluginManager::GetDeviceLocalization();
    for (const std::string& name : {ForTier(config, country), ForMemory(config), ForDevice(config),
                                    ForCountry(config, country, ValueOf(config, "ADS_CAMPAIGN"))}) {
        if (!name.empty()) return {name, false};
    }
    std::string address = ValueOf(config, "ADS_CAMPAIGN_URL");
    if (address.empty()) return {ValueOf(config, "OVERRIDED_URL"), false};
    std::string name = ForCountry(config, country, address);
    // If a country's campaign took the place of the address, the result is a name again and
    // isAddress is false.
    return {name, name == address};
}

} // namespace PM
