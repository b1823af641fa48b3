#pragma once

#include "engine/base/Random.h"
#include "tests/support/player/Player.h"

#include <deque>
#include <set>

namespace Lotmark {

// Presses keys, buttons and places of the screen without a thought. Only one thing he never does: quit.
class Monkey {
public:
    Monkey(Player& player, int seed);

    void Act();                             // one deed, and the frames that follow it
    bool ClickOn(std::string_view control); // by its name; false when it is not in view
    void LetGo();
    void Note(const std::string& deed);
    std::string LastDeeds() const;

    static std::string FocusedWindow(); // its key; empty when none has the focus
    static bool IsAskedToQuit();

    Player& player;
    engine::Random chance;

private:
    void TapKey();
    void TapButton();
    void PushStick();
    void ClickAnywhere();
    void ClickControl();
    static std::vector<engine::Handle<engine::Selectable>> ControlsInView();
    void Click(engine::Vector2 place);
    void Drag();
    void Type();
    void Drive();
    void Pause();
    engine::Vector2 AnyPlace();
    const auto& AnyOf(const auto& list) { return list[std::size_t(chance.Range(0, int(std::size(list))))]; }

    std::deque<std::string> deeds;
    std::set<std::string> tried; // controls
};

} // namespace Lotmark
