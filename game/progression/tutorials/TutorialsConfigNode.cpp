/*
 * Lists the fields by which the two configuration nodes describe the tutorials, their order and
 * the lesson missions.
 */
#include "game/progression/tutorials/TutorialsConfigNode.h"

namespace Tutorials {

DESCRIBE(TutorialsConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(tutorials);
}

DESCRIBE(TutorialsOrderConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(tutorialsOrder).FIELD(tutorialMissions).FIELD(goldOfSkippers);
}

} // namespace Tutorials
