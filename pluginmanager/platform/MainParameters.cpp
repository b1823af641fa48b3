#include "pluginmanager/platform/MainParameters.h"

namespace PM {

using namespace engine;

DESCRIBE(MainParameters) {
    c.Base<Component>();
}

void MainParameters::SetConfiguration() {}

void MainParameters::RefreshConfig() {}

void MainParameters::RefreshConfig(const std::string&) {}

void MainParameters::RefreshConfig(const TextMap&) {}

bool MainParameters::IsInReview() const {
    return false;
}

bool MainParameters::DoIHaveNewestVersion() const {
    return false;
}

bool MainParameters::IsFunctionalityEnable(PMFunctionality) const {
    return false;
}

bool MainParameters::DisplayGameCenterIcon() const {
    return false;
}

std::shared_ptr<AdSequenceReader> MainParameters::GetVariant(const std::string&) const {
    return nullptr;
}

} // namespace PM
