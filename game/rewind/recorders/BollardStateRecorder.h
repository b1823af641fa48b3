/*
 * Declares the sample and the recorder that carry the posts of an EntryBollardAnimator through a
 * rewind; the base class asks for samples and hands them back through two overrides.
 */
#pragma once

#include "game/rewind/recorders/IntervalFrameRecorder.h"
#include "game/world/props/course/EntryBollardAnimator.h"

namespace Lotmark {

struct BollardStateRecord {
    float frameTime = -1;
    EntryBollardAnimator::Pose pose = {};
};

// Takes the posts on its object back to where they were.
class BollardStateRecorder final : public IntervalFrameRecorder<BollardStateRecord> {
    DESCRIBED(BollardStateRecorder)

public:
    // Looked up once and used without a check, so the object must already have its animator.
    void OnCreated() override { bollard = Get<EntryBollardAnimator>(); }

private:
    void SetRecordValue(BollardStateRecord& record) override;
    void SetObjectState(const Sampled<BollardStateRecord>& sampled) override;

    engine::Handle<EntryBollardAnimator> bollard;
};

} // namespace Lotmark
