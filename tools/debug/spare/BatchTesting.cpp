/*
 * Keeps track of one test object, which Renew and Reset destroy before they create the next and
 * whose meshes Batch joins, while ToggleFps sets the frame rate cap and forwards the same three
 * calls to the BatchTesting it looks up when it starts.
 */
#include "tools/debug/spare/BatchTesting.h"

#include "engine/base/Clock.h"
#include "engine/render/StaticBatch.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"

namespace Working {

using namespace engine;

DESCRIBE(BatchTesting) {
    c.Base<Component>().FIELD(testTemplate).FIELD(objectToChange).METHOD(Renew).METHOD(Reset).METHOD(Batch);
}

DESCRIBE(ToggleFps) {
    c.Base<Component>().FIELD(target).METHOD(Renew).METHOD(Reset).METHOD(Batch);
}

void BatchTesting::Renew() {
    if (objectToChange) objectToChange->Destroy();
    objectToChange = testTemplate->Create(&Object());
}

void BatchTesting::Reset() {
    if (objectToChange) objectToChange->Destroy();
    objectToChange = testTemplate->Create(Transform().Position(), Quaternion::Identity(), Object().Parent());
}

void BatchTesting::Batch() {
    if (objectToChange) JoinStatic(*objectToChange);
}

void ToggleFps::OnCreated() {
    Clock::SetFrameRateCap(float(target));
    // Reads the cap back, so the log shows the value the clock holds beside the one asked for.
    Nembrio::Log::InfoFormat("Setting target franerate to: {0}, set to:{1}", target, Clock::FrameRateCap());
}

void ToggleFps::OnStarted() {
    testing = scenes.Find<BatchTesting>();
}

} // namespace Working
