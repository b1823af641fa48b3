#include "pluginmanager/services/PMRewardForCode.h"

namespace PM {

using namespace engine;

DESCRIBE(PMRewardForCode) {
    c.Base<Component>();
}

void PMRewardForCode::InitIfDoesntExist(Handle<SceneObject>) {}

void PMRewardForCode::GetRewardForCode(const std::string&) {}

void PMRewardForCode::GetRewardForCode(const std::string&, const std::string&) {}

void PMRewardForCode::SetTextRewardForCode(const std::string&, const std::string&, const std::string&,
                                           const std::string&, const std::string&, const std::string&) {}

void PMRewardForCode::SendProfile(const std::string&) {}

void PMRewardForCode::GetProfile(const std::string&) {}

} // namespace PM
