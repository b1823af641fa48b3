/*
 * Reads exclusion lists from remote parameters and passes the matching tags to the providers
 * manager. Tags excluded outright or by device are also remembered, so IsExcluded answers for
 * them; tags excluded by version are only passed on. Entries are separated by semicolons, and
 * malformed ones are skipped without stopping the rest. A separate static check applies the
 * switches of a configuration record to one provider.
 */
#include "pluginmanager/platform/Exclusions.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"
#include "pluginmanager/common/Version.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

using namespace engine;

DESCRIBE(Exclusions) {
    c.Base<Component>();
}

namespace {

// "SS;LB" or "SS-2.5;LB-1.0"
Texts EntriesOf(const std::string& key) {
    // Dropping empty parts means an empty parameter gives no entries and a trailing semicolon does
    // no harm.
    return Split(PluginManager::GetRemoteParameter(key), ";", EmptyParts::Drop);
}

std::string SystemVersion() {
    std::string text = ToText(PMNativeUtils::GetOSVersion());
    PMLogger::Info([&] { return "OS version string: " + text; });
    // A whole number gets a minor part, so 9 becomes 9.0 before it is read as a version.
    return Contains(text, ".") ? text : text + ".0";
}

} // namespace

PMProvidersManager& Exclusions::Providers() const {
    // Dereferenced without a check: the platform manager must be found from this component and
    // must already have its providers.
    return *Get<PlatformPluginManager>()->providers;
}

void Exclusions::ExcludePlugins() {
    PMLogger::Info("PM ExcludePlugins");
    ExcludeProvidersByDevice();
    for (const std::string& tag : EntriesOf("PM_EXCLUDE_PROVIDERS")) Exclude(tag);

    struct Source {
        std::string name;
        std::string version;
    };
    const Source sources[] = {{"IOS", SystemVersion()},
                              {"APP", PMNativeUtils::GetAppVersion().ToText()},
                              {"PM", std::string(sdkVersion)}};
    // Three kinds and three sources make nine keys. The empty kind with IOS gives
    // PM_EXCLUDE_PROVIDER_WITH_IOS_VERSION, and _VIDEO with APP gives
    // PM_EXCLUDE_VIDEO_PROVIDER_WITH_APP_VERSION.
    for (const auto& [kind, exclude] :
         {std::pair<std::string, ExcludeAdverts>("", &PMProvidersManager::ExcludeAdProvider),
          {"_VIDEO", &PMProvidersManager::ExcludeVideoProvider},
          {"_BANNER", &PMProvidersManager::ExcludeBannerProvider}}) {
        for (const Source& source : sources)
            ExcludeByVersion("PM_EXCLUDE" + kind + "_PROVIDER_WITH_" + source.name + "_VERSION",
                             source.version, exclude);
    }
}

void Exclusions::Exclude(const std::string& tag) {
    excluded.insert(tag);
    Providers().ExcludeProvider(tag);
}

// "SS-Unknown,iPad2"
void Exclusions::ExcludeProvidersByDevice() {
    for (const std::string& entry : EntriesOf("PM_EXCLUDE_PROVIDER_BY_DEVICE")) {
        Texts parts = Split(entry, "-", EmptyParts::Drop);
        // Exactly one hyphen may separate tag and devices, so a device name that contains a hyphen
        // makes the entry ignored. The example above gives the tag SS and the devices Unknown and
        // iPad2, each compared as a whole name.
        if (parts.size() != 2) continue;
        Texts devices = Split(parts[1], ",");
        if (std::ranges::find(devices, PMNativeUtils::GetDeviceTypeString()) != devices.end())
            Exclude(parts[0]);
    }
}

// "SS-2.5" means up to that version, ">SS-2.5" from it on.
void Exclusions::ExcludeByVersion(const std::string& key, std::string_view version, ExcludeAdverts exclude) {
    std::optional<Version> current = Version::Read(version);
    for (const std::string& entry : EntriesOf(key)) {
        Texts parts = Split(entry, "-", EmptyParts::Drop);
        std::optional<Version> limit = parts.size() == 2 ? Version::Read(parts[1]) : std::nullopt;
        // If either version cannot be read, the entry excludes nothing.
        if (!limit || !current) continue;
        std::string tag = parts[0];
        // The size check leaves a lone ">" as it is, so that removing the sign cannot produce an
        // empty tag.
        bool isFrom = tag.starts_with(">") && tag.size() > 1;
        if (isFrom) tag.erase(0, 1);
        // The limit itself is included both ways. With SS-2.5, version 2.5 is excluded and 2.6 is
        // not; with >SS-2.5, version 2.4 is not excluded but 2.5 is.
        if (isFrom ? *current < *limit : *current > *limit) continue;
        (Providers().*exclude)(tag);
        Providers().ExcludeAdProvider(tag);
    }
}

bool Exclusions::CheckThatProviderIsDisabled(const Handle<IProvider>& provider, const PMProvider& record) {
    auto adverts = As<IAdsProvider>(provider);
    auto banners = As<IBannerProvider>(provider);
    auto videos = As<IVideoAds>(provider);
    if (adverts && !record.enableAds) provider->isProviderEnable = false;
    // Combined with the old value, so a record can switch banners off but cannot switch on what
    // was already off. Video below follows the same rule.
    if (banners) banners->isBannerEnable = banners->isBannerEnable && record.enableBanners;
    if (videos) videos->isVideoEnable = videos->isVideoEnable && record.enableVideo;
    bool hasAny = adverts || banners || videos;
    bool offersAny =
        (adverts && record.enableAds) || (banners && record.enableBanners) || (videos && record.enableVideo);
    // A provider with none of the three interfaces is not reported as disabled, since the record
    // has nothing to switch off for it. One with banners and video stays in use while the record
    // allows either.
    return hasAny && !offersAny;
}

} // namespace PM
