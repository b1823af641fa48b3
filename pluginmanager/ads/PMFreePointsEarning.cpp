#include "pluginmanager/ads/PMFreePointsEarning.h"

namespace PM {

using namespace engine;

DESCRIBE(PMFreePointsEarning) {
    c.Base<Component>();
}

void PMFreePointsEarning::Initialize(Handle<PMProvidersManager>) {}

void PMFreePointsEarning::InitProviders(Handle<PMProvidersManager>) {}

void PMFreePointsEarning::AddNewProvider(const std::string&, Handle<IProvider>) {}

void PMFreePointsEarning::AddVideoAdsSequence(const std::string&, const std::string&) {}

void PMFreePointsEarning::AddOfferWallsSequence(const std::string&, const std::string&) {}

void PMFreePointsEarning::ClearVideoAdsSequences() {}

void PMFreePointsEarning::ClearOfferWallsSequences() {}

bool PMFreePointsEarning::IsAnyVideoAdAvailable(const std::string&, bool) {
    return false;
}

void PMFreePointsEarning::ShowVideoForCoin(const std::string&, const std::string&) {
    Post([self = Handle<PMFreePointsEarning>(this)] {
        if (self) self->FailWhileWatchingVideoEvent.Raise();
    });
}

void PMFreePointsEarning::ShowOfferWall(const std::string&) {}

void PMFreePointsEarning::GetOfferWallPoints(const std::string&) {}

} // namespace PM
