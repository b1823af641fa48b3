#pragma once

#include "pluginmanager/common/Types.h"

namespace PM {

enum class PMProviderType : std::int32_t { Utility = 1, Ad = 2, Mix = 3 };
enum class PMProviderPriority : std::int32_t { OnStart = 0, OnIdle = 1, OnDemand = 2, Never = 3 };

// What the provider file says about one partner.
struct PMProvider {
    bool HaveAllFields() const { return !tag.empty() && !providerName.empty() && !className.empty(); }

    std::string tag;          // by which sequences name it
    std::string providerName; // of the network, which may have several records
    std::string className;    // of its adapter
    PMProviderPriority priority = PMProviderPriority::OnIdle;
    PMProviderType type = PMProviderType::Ad;
    Texts keys;           // parameters whose values the adapter gets at its start
    Texts alternativeTag; // further tags that lead to it
    bool useInMediation = false;

    // Consents without which it does not start; the others are only carried along.
    bool analyticsConsent = false;
    bool privacyConsent = false;
    bool idfaConsent = false;
    bool profilingConsent = false;
    bool ageConsent = false;

    // Not in the file
    bool enableAds = true;
    bool enableVideo = true;
    bool enableBanners = true;
    bool waitForInit = false; // it stands in a list to be started
};

// Reads and writes the provider file: a first line with its version, then a record a line. Its fields stand
// between commas: tag, network, class, "on_start", "on_idle", "on_demand" or "never", "utility", "ad" or
// "mix", the number of keys and the keys, the number of further tags and these, and six times 0 or 1:
// useInMediation and the consents idfa, analytics, privacy, profiling and age.
class PMSerializer {
public:
    static std::string SerializePMProviderList(const std::vector<PMProvider>& providers);
    static std::vector<PMProvider> DeserializePMProviderList(std::string_view text);
    // Below the content folders, for this form of the plug-in manager.
    static std::string ProvidersDataFile();
};

} // namespace PM
