#pragma once

#include "pluginmanager/partners/GameServices.h"

namespace PM {

// The one saved game in which the cloud store keeps its values. A library that throws has failed like one
// that answers so.
class CloudSave {
public:
    static constexpr const char* name = "cloudsave";

    static engine::Answer<partners::SavedGameAnswer> Look(); // a conflict with another machine stays
    static engine::Answer<partners::SavedGamesAnswer> ListAll();
    static engine::Answer<partners::SavedGameAnswer> Open();
    static engine::Answer<partners::SavedDataAnswer> Read(const partners::SavedGame& game);
    static engine::Answer<partners::SavedGameAnswer> Write(const partners::SavedGame& game,
                                                           const std::string& text); // as UTF-16
};

} // namespace PM
