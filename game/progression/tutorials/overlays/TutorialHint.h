#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Selectable;
}

namespace Tutorials {

// Below an overlay of the TutorialHintsWindow: which control of another window to point at, and what to say.
class TutorialHint final : public engine::Component {
    DESCRIBED(TutorialHint)

public:
    using Controls = std::vector<engine::Handle<engine::Selectable>>;
    enum class Side : std::int32_t { Above, Below, Left, Right };

    std::string window;           // its key
    std::string target;           // the name of a control there, or of a group of them; empty: it only speaks
    bool targetsFirstCar = false; // in place of a name: the bay in which that car stands
    std::string firstChoice;      // of several controls, the one selected when it comes up
    std::string alsoUsable;  // the name of a group anywhere on the screen that stays usable beside the target
    std::string text;        // a key
    std::string binding;     // whose key the bubble shows
    Side side = Side::Below; // of the target, for arrow and bubble
    bool blocks = false;     // all but the target
    bool waitsForLessons = false; // and for the end of a mission
    bool closesWindow = false;    // so the back key presses the target
    bool finishesOverlay = false; // when the target is pressed
    bool selectsTarget = false;   // when it comes up, so that the key for pressing does what it says
    float seconds = 0;            // for which it shows after each loading picture; 0: for as long as it runs

    // What the player can press of its target now. None while the hint has nothing to show.
    std::optional<Controls> FindControls() const;
    Controls FindAlsoUsable() const;

    void CountShown(float time) { shownFor += time; }
    void BeginAnew() { shownFor = 0; }

private:
    float shownFor = 0; // seconds
};

} // namespace Tutorials
