/*
 * Describes the components of the viewers and test scenes to the engine, and links a mission to
 * the one it needs.
 */
#include "tools/debug/spare/ViewerData.h"

namespace Working {

using namespace engine;

DESCRIBE(MissionDependency) {
    c.Base<Component>();
}

DESCRIBE(AudioSourceViewer) {
    c.Base<Component>().FIELD(Sources).FIELD(NotMuted);
}

DESCRIBE(ControlPointPlotterEditor) {
    c.Base<Component>().FIELD(labelOffset).FIELD(lineOffset).FIELD(groupColor).FIELD(drawPointGizmos);
}

DESCRIBE(NewBehaviourScript) {
    c.Base<Component>();
}

DESCRIBE(TestPM) {
    c.Base<Component>();
}

DESCRIBE(TestingCommands) {
    c.Base<Component>();
}

void MissionDependency::Mission::InjectDependency(std::shared_ptr<Mission> needed) {
    // Read before the move, which leaves the pointer null. Passing null clears both fields.
    dependencyId = needed ? needed->id : "";
    dependency = std::move(needed);
}

} // namespace Working
