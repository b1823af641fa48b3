#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/config/AdSequenceReader.h"

namespace PM {

// Applies the configuration: what is switched on, the rests between adverts, and which sequence serves which
// variant.
class MainParameters : public engine::Component {
    DESCRIBED(MainParameters)

public:
    void SetConfiguration();

    void RefreshConfig();
    void RefreshConfig(const std::string& configUrl);
    void RefreshConfig(const TextMap& config);

    bool IsInReview() const;
    bool DoIHaveNewestVersion() const;
    bool IsFunctionalityEnable(PMFunctionality functionality) const;
    bool DisplayGameCenterIcon() const;

    std::shared_ptr<AdSequenceReader>
    GetVariant(const std::string& variant) const; // or the main one; none before any
};

} // namespace PM
