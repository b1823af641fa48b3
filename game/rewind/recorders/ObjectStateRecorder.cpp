/*
 * Ties a recorder to the game's recorder: it registers at its start and again when a new one
 * announces itself, and deregisters when destroyed.
 */
#include "game/rewind/recorders/ObjectStateRecorder.h"

#include "game/rewind/recorders/BaseGameRecorder.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(IObjectStateRecorder) {}

DESCRIBE(ObjectStateRecorder) {
    c.Base<Component>().Base<IObjectStateRecorder>();
}

void ObjectStateRecorder::OnStarted() {
    BaseGameRecorder::Initialized.Add(this, &ObjectStateRecorder::Register);
    Register();
}

void ObjectStateRecorder::Register() {
    Handle<BaseGameRecorder> recorder = BaseGameRecorder::Instance();
    // The same recorder can come up twice, from OnStarted and from Initialized.
    if (!recorder || recorder == owner || !(recorder->RecordingEnabled() || RecordsWithoutRewind())) return;
    owner = recorder;
    owner->RegisterRecorder(Handle<IObjectStateRecorder>(this));
}

void ObjectStateRecorder::Deregister() {
    // The owner is cleared first, so a second call does nothing.
    if (owner) std::exchange(owner, nullptr)->DeregisterRecorder(*this);
}

} // namespace Lotmark
