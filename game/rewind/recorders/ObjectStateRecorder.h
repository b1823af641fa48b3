#pragma once

#include "engine/scene/Component.h"
#include "game/rewind/recorders/IObjectStateRecorder.h"

namespace Lotmark {

class BaseGameRecorder;

// A recorder on a scene object. From its start it belongs to the game's recorder, and to each later one that
// it lives to see.
class ObjectStateRecorder : public engine::Component, public IObjectStateRecorder {
    DESCRIBED(ObjectStateRecorder)

public:
    float BufferLengthSeconds() const { return bufferLength; }
    void InitObject(float bufferLengthSeconds) override { bufferLength = bufferLengthSeconds; }

    void OnStarted() override;
    void OnDestroyed() override { Deregister(); }

protected:
    virtual bool RecordsWithoutRewind() const { return false; } // also where the configuration has none
    void Register();
    void Deregister();

private:
    engine::Handle<BaseGameRecorder> owner;
    float bufferLength = 0;
};

} // namespace Lotmark
