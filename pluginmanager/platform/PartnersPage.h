#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace PM {

class EditorPluginManager;

// Where designers see each place in which other games are promoted: ./play --partners --scene Scenes/Partners
class PartnersPage : public engine::Component {
    DESCRIBED(PartnersPage)

public:
    engine::Handle<engine::SceneObject> world; // holds the poster

    void ShowAdvert();
    void ShowStrip();
    void ShowIcons();
    void ShowMoreGames();
    void ShowPoster();
    void ShowAlert();
    void ShowPrompt();
    void ShowToolkit();

    void OnStarted() override;
    void OnFrame() override;

private:
    engine::Handle<EditorPluginManager> BeginQuestion();
    engine::Routine EndQuestion();
    void ShowInPlaceOfPage(std::function<void()> takeOtherAway);
    void TakeAway();
    void GoBack(); // what lies over the page goes; from the bare page it ends the game

    std::function<void()> takeAway; // what is shown now, one thing at a time; none when it goes by itself
    bool isAsking = false;
    bool wasCovered = false; // in the last frame
};

} // namespace PM
