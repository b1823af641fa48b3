#pragma once

#include "framework/ui/windows/HudWindow.h"

namespace Lotmark::Emoticons {

class EmoticonButtonBinding;
class SlideList;

// The button that unfolds into the emoticons, with the keys and the stick that work it while the player
// drives. It shows only in a room on a server.
class EmoticonWindow final : public Nembrio::UI::HudWindow {
    DESCRIBED(EmoticonWindow)

public:
    engine::Handle<engine::SceneObject> panel;
    engine::Handle<SlideList> list;
    engine::Handle<engine::SceneObject> row; // of buttons in the list; inactive while that is folded
    // Of the panel. The pedals on the screen take the first.
    engine::Vector2 place;
    engine::Vector2 placeBesidePedals;

    void SetActive(bool active); // not during a tutorial
    void SendEmoticon(const std::string& id);
    void Toggle(); // it folds by itself after its last use

    void OnFrame() override;

protected:
    void Initialize() override;
    void Deinitialize() override { levels.End(); }

private:
    void OnLevelLoaded();
    void HearKeys();
    void MoveMark(int step);

    std::vector<engine::Handle<EmoticonButtonBinding>> offered; // from the left
    int marked = 0;
    bool isWanted = false;
    bool wasStickDown = false;
    engine::Subscription levels;
};

} // namespace Lotmark::Emoticons
