#pragma once

#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/config/PMProvider.h"

#include <set>

namespace PM {

class PMProvidersManager;

// Takes partners out that the configuration excludes, on all machines or on some, or for versions of system
// or game.
class Exclusions : public engine::Component {
    DESCRIBED(Exclusions)

public:
    void ExcludePlugins(); // once, when the plug-in manager gets ready

    // What was taken out stays out until the next start.
    bool IsExcluded(const std::string& tag) const { return excluded.contains(tag); }

    // Switches off what the record does. True when the partner has nothing else to offer.
    static bool CheckThatProviderIsDisabled(const engine::Handle<IProvider>& provider,
                                            const PMProvider& record);

private:
    using ExcludeAdverts = void (PMProvidersManager::*)(const std::string& tag);

    PMProvidersManager& Providers() const;
    void Exclude(const std::string& tag);
    void ExcludeProvidersByDevice();
    void ExcludeByVersion(const std::string& key, std::string_view version, ExcludeAdverts exclude);

    std::set<std::string, std::less<>> excluded;
};

} // namespace PM
