/*
 * Collects the snapshots that a NetworkingView on the same object reports, and writes them to a
 * file when the component is destroyed. A second component pushes a rigid body with the arrow
 * keys.
 */
#include "tools/debug/spare/NetworkingViewRecorder.h"

#include "engine/base/Format.h"
#include "engine/input/Input.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/DebugDraw.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/NetworkingView.h"
#include "tools/debug/spare/RecordingFile.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(INetworkDataTransporter) {}

DESCRIBE(NetworkingViewRecorder) {
    c.Base<Component, INetworkDataTransporter>().FIELD(doNotSerialize);
}

DESCRIBE(NetworkingViewControllerTest) {
    c.Base<Component>().FIELD(force);
}

void NetworkingViewRecorder::OnStarted() {
    auto view = Get<Networking::NetworkingView>();
    // Without a view nothing is subscribed, so no data is gathered and no file is written at the
    // end.
    if (!view) return Nembrio::Log::Error("[NetworkingViewRecorder] view is missing!");
    viewID = view->viewID();
    view->setPosition.Add(this, &NetworkingViewRecorder::Record);
}

void NetworkingViewRecorder::Record(const Networking::NetworkObjectData& data) {
    if (!DebugDraw::isOn || doNotSerialize) return;
    // A snapshot with the send time of the last one kept is dropped. Only that last one is
    // compared.
    if (saveData.empty() || saveData.back().sendTimestamp != data.sendTimestamp) saveData.push_back(data);
}

void NetworkingViewRecorder::OnDestroyed() {
    if (saveData.empty()) return;
    // The view's id keeps the recordings of different views apart: id 12 gives Data12.txt.
    std::string file = Format("Data{0}.txt", viewID);
    Nembrio::Log::Info("Save " + file);
    RecordingFile::Save(file, saveData);
}

void NetworkingViewControllerTest::OnFrame() {
    auto held = [](Key key) { return input.IsHeld(key) ? 1.0f : 0.0f; };
    // Opposite keys cancel out, so holding left and right together gives no push sideways.
    Vector3 push = Vector3{held(Key::Right) - held(Key::Left), 0, held(Key::Up) - held(Key::Down)} * force;
    // The length is squared, so pushes up to about 0.03 are ignored, as is a frame with no key
    // held.
    if (push.LengthSquared() <= 0.001f) return;
    if (auto body = Get<RigidBody>()) body->AddVelocity(push);
}

} // namespace Lotmark::Multiplayer
