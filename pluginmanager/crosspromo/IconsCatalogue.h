#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/crosspromo/IconQueue.h"

namespace PM {

struct IconsRow;

// The promoted games: fetches their list, keeps it for a start without a server, and makes of it the queue of
// the icons, the entries of the window "More games" and the pictures of both.
class IconsCatalogue : public engine::Component {
    DESCRIBED(IconsCatalogue)

public:
    engine::Event<> ListChanged; // the queue is a new one

    IconQueue queue;

    void LoadKeptList(); // or else the one that is delivered
    void LoadRemoteList(const std::string& url);
    void Read(std::string_view text, bool isDelivered);

    int GetAlternativesCount(const std::string& appId) const;
    std::optional<std::string> GetNextIconAppId(); // one that has a picture and is not installed

private:
    void LoadDeliveredList();
    engine::Routine Download(std::string url);
    void AddIcon(const IconsRow& row, bool isDelivered);
    void AddBanner(const IconsRow& row);
    void AddPicture(const std::string& tag, const IconsRow& row);

    engine::OrderedMap<std::string, int> alternativesCount;
    bool haveConfig = false; // a list from the net was read
    engine::RunningRoutine loading;
};

} // namespace PM
