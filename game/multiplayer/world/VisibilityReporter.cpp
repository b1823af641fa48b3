/*
 * Collects the renderers of one networked object, answers from them whether it is drawn, and keeps
 * the latest time at which it was reported seen. It is registered with the batch reporter from
 * creation to destruction, but takes part in the reports only once Initialize has supplied the
 * view.
 */
#include "game/multiplayer/world/VisibilityReporter.h"

#include "engine/render/LevelGroup.h"
#include "engine/scene/SceneObject.h"
#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "game/multiplayer/world/VisibilityBatchReporter.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(VisibilityReporter) {
    c.Base<Component>();
}

void VisibilityReporter::OnCreated() {
    VisibilityBatchReporter::GetInstance().Register(*this);
}

void VisibilityReporter::OnDestroyed() {
    // Instance and not GetInstance, which would make a new batch reporter if it were already gone.
    if (VisibilityBatchReporter::Instance()) VisibilityBatchReporter::Instance()->Unregister(*this);
}

void VisibilityReporter::Initialize(Handle<Networking::NetworkingView> newView, Handle<Renderer> renderer) {
    if (IsInitialized) return;
    view = newView;
    renderers = {renderer};
    Handle<LevelGroup> details = view->GetBelow<LevelGroup>(true);
    if (!details) return;
    // The levels replace the given renderer. A renderer that serves several levels is listed once.
    renderers.clear();
    for (const DetailLevel& level : details->levels) {
        for (const Handle<Renderer>& part : level.renderers) {
            if (std::ranges::count(renderers, part) == 0) renderers.push_back(part);
        }
    }
    IsInitialized = true;
}

bool VisibilityReporter::IsVisible() const {
    return std::ranges::any_of(renderers,
                               [](const Handle<Renderer>& part) { return part && part->IsVisible(); });
}

double VisibilityReporter::LastSeenAgo() const {
    // An object nobody has seen counts from clock zero: at 5000 it was last seen 5000 s ago.
    return Networking::timestamp() - visibleLastTime;
}

void VisibilityReporter::OnVisibilityReport(double checkTime, bool visible) {
    // An older report can't move the time back.
    if (visible) visibleLastTime = std::max(visibleLastTime, checkTime);
}

} // namespace Lotmark::Multiplayer
