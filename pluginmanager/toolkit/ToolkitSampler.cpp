/*
 * Runs a demonstration of the overlay: a slide list with a label for its page, and windows that
 * menus open. At its start it installs the simulated apps, then turns the camera on and hangs the
 * windows below it, and last connects the events that lead to ShowPage and OpenStore.
 */
#include "pluginmanager/toolkit/ToolkitSampler.h"

#include "engine/base/Format.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "pluginmanager/partners/SimulatedApps.h"
#include "pluginmanager/toolkit/ExtendedObserverColliderPMGUI.h"
#include "pluginmanager/toolkit/MenuManagerPMGUI.h"
#include "pluginmanager/toolkit/OlvexCameraScript.h"
#include "pluginmanager/toolkit/PMCameraController.h"

namespace PM {

using namespace engine;

DESCRIBE(ToolkitSampler) {
    c.Base<Component>().FIELD(windows).FIELD(list).FIELD(page).METHOD(OpenSecond).METHOD(GoBack);
}

void ToolkitSampler::OnStarted() {
    Device::Use<Apps>(partners::SimulatedApps::Get());
    PMCameraController::EnableOlvexCamera();
    windows->SetParent(&OlvexCameraScript::Instance()->Object(), false);
    list->FocusChange.Add(this, &ToolkitSampler::ShowPage);
    // The total in the label grows with each element, also when the focus stays where it is.
    list->ElementAdded.Add(this, [this](const auto&) { ShowPage(list->CurrentElement()); });
    for (const auto& game : windows->GetAllBelow<ExtendedObserverColliderPMGUI>())
        game->TouchUp.Add(this, &ToolkitSampler::OpenStore);
}

void ToolkitSampler::ShowPage(int shown) {
    // Elements count from 0 and the label from 1, so element 0 of 3 reads "1 / 3".
    page->SetTextDirectly(Format("{0} / {1}", shown + 1, list->Elements().size()));
}

void ToolkitSampler::OnDestroyed() {
    // The windows hang below the camera's object since OnStarted, not below this one, so they are
    // destroyed by hand.
    if (!windows) return;
    windows->Destroy();
    PMCameraController::DisableOlvexCamera();
}

void ToolkitSampler::OpenSecond() {
    MenuManagerPMGUI::Instance().OpenMenu("Second");
}

void ToolkitSampler::GoBack() {
    MenuManagerPMGUI::Instance().GoBack();
}

void ToolkitSampler::OpenStore(ObserverTouchPMGUI& touch) {
    // The name of the tapped object is the id in the address, so renaming such an object changes
    // what opens.
    Device::Get<Apps>().OpenAddress("market://details?id=" + touch.touchCollider->Object().Name());
}

} // namespace PM
