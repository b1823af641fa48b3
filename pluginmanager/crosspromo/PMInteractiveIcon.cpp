/*
 * Takes one game at a time through growing, standing and shrinking on an object lent by the
 * manager. Show borrows the object and loads a picture, OnPicture starts the growth, and Hide
 * leads to Finish at once or when the reverse animation ends. ShowIconFailEvent or IconHideEvent
 * hands the object back, so it is forgotten before either is raised. Handlers may call Show again
 * from inside these events, so the state has to be reset by then.
 */
#include "pluginmanager/crosspromo/PMInteractiveIcon.h"

#include "engine/base/Number.h"
#include "engine/base/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Screen.h"
#include "engine/ui/RawImage.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/PMInteractiveIconController.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/crosspromo/PMMGAppList.h"
#include "pluginmanager/services/AppsFlyerReporter.h"
#include "pluginmanager/toolkit/PMCameraController.h"
#include "pluginmanager/toolkit/PMNewResourceManager.h"
#include "pluginmanager/toolkit/VelkanAnimationPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(PMInteractiveIcon) {}

namespace {

constexpr float animationSeconds = 0.35f; // to grow and, at most, to shrink
constexpr float templateSize = 128;       // pixels
constexpr Vector3 hiddenScale = {0, 0, 1};

} // namespace

Vector2 PMInteractiveIcon::ScreenSize() {
    return {float(Screen::Width()), float(Screen::Height())};
}

PMInteractiveIcon::PMInteractiveIcon(PMInteractiveIconPlace place, Manager manager)
    : manager(manager), registered(place), registeredScreen(ScreenSize()), place(place) {}

PMInteractiveIcon::PMInteractiveIcon(int sceneIconId, Manager manager)
    : manager(manager), isSceneIcon(true), id(sceneIconId) {}

VelkanAnimationPMGUI& PMInteractiveIcon::Animation() const {
    return *object->Get<VelkanAnimationPMGUI>();
}

// Each picture of the game is equally likely.
void PMInteractiveIcon::ChoosePicture() {
    alternative = Random::Shared().Range(-1, manager->GetAlternativesCount(appId));
}

std::string PMInteractiveIcon::PictureTag() const {
    return PMMGAppList::II_PREFIX + appId + (alternative < 0 ? "" : "_" + ToText(alternative));
}

// Counts the pictures from 1: the first, alternative -1, gives "1", and alternative 0, whose tag
// ends in _0, gives "2".
std::string PMInteractiveIcon::GetCreative() const {
    return ToText(alternative + 2);
}

bool PMInteractiveIcon::Show(const std::string& newAppId) {
    appId = newAppId;
    object = isSceneIcon ? manager->GetSceneInteractiveIcon(id) : manager->GetInteractiveIconObject();
    if (!object) {
        PMLogger::Warning(*this, "Interactive icon with ID: " + ToText(id) + " not found on scene");
        return false;
    }
    object->Transform().SetLocalScale(hiddenScale); // until the picture is there
    auto controller = object->Get<PMInteractiveIconController>();
    controller->interactiveIcon = this;
    controller->blockIcon = false;
    ChoosePicture();
    // A missing picture still answers true, because Fail has already told the manager through
    // ShowIconFailEvent. False is kept for a missing object, where no event is raised and ShowIcon
    // has to undo its own bookkeeping.
    if (!PMNewResourceManager::IsResourceExist(PictureTag())) {
        Fail();
        return true;
    }
    picture.Load(PictureTag(), [this](const Ref<Texture>& loaded) { OnPicture(loaded); });
    return true;
}

void PMInteractiveIcon::OnPicture(const Ref<Texture>& loaded) {
    PMLogger::Info(*this, [&] {
        return (loaded ? "SUCCESS Icon TextureLoaded: " : "FAIL Icon TextureLoad: ") + PictureTag();
    });
    // The object can be gone by the time the picture arrives.
    if (!loaded || !object) return Fail();
    SetPicture(loaded);
    isShown = true;
    if (!isSceneIcon) {
        PMCameraController::EnableOlvexCamera();
        Place();
    }
    Animation().animationTime = animationSeconds;
    Animation().Play();
    selection.Return(*object->Children().front());
    IconShowEvent.Raise(Id());
}

void PMInteractiveIcon::Fail() {
    picture.Release();
    ShowIconFailEvent.Raise(std::exchange(object, nullptr), Id());
}

void PMInteractiveIcon::SetPicture(const Ref<Texture>& shown) {
    Handle<SceneObject> holder = object->Children().front();
    if (auto image = holder->Get<RawImage>()) return image->SetTexture(shown);
    Overrides own;
    if (shown) own.Set(PropertyId::Of("_MainTex"), shown);
    holder->Get<MeshRenderer>()->SetOverrides(own);
}

// Icons that lay side by side still do so in a smaller window.
void PMInteractiveIcon::Place() {
    Vector2 screen = ScreenSize();
    float size = std::max(screen.x, screen.y) > 1500 ? 2 : 1;
    if (place.iconSize >= 1) {
        // Relative to the screen at registration and never above 1: an icon of 192 pixels
        // registered at 1280 x 720 gets 192 / 128 = 1.5, and 0.75 once the width is 640.
        float shrinking = std::min({1.0f, screen.x / registeredScreen.x, screen.y / registeredScreen.y});
        size = float(place.iconSize) / templateSize * shrinking;
    }
    object->Get<RectTransform>()->SetAnchoredPosition(place.ToVector3().XY());
    object->Children().front()->Transform().SetLocalScale({size, size, size});
}

void PMInteractiveIcon::Hide(float secondsToHide) {
    if (!object) return;
    bool isVisible = isShown && object->IsActive();
    if (secondsToHide <= 0 || !isVisible) return Finish();
    // A second call while the icon shrinks is dropped, so the time of the first one holds. If the
    // animation was halted, the shrinking starts anew.
    if (std::exchange(isHiding, true) && Animation().IsPlaying()) return;
    hiding = Animation().AnimationFinished.Add([this](VelkanAnimationPMGUI&) { Finish(); });
    Animation().animationTime = std::min(secondsToHide, animationSeconds);
    Animation().PlayReverse();
}

void PMInteractiveIcon::Finish() {
    hiding.End();
    isHiding = false;
    if (object) {
        selection.Leave(*object->Children().front());
        object->Transform().SetLocalScale(hiddenScale);
        // The texture is taken off the object before the release below, so the object does not go
        // on using a picture that was given back.
        SetPicture(nullptr);
    }
    picture.Release();
    // Pairs with EnableOlvexCamera in OnPicture: the exchange gives the camera back once, and not
    // for an icon whose picture never came.
    if (std::exchange(isShown, false) && !isSceneIcon) PMCameraController::DisableOlvexCamera();
    IconHideEvent.Raise(std::exchange(object, nullptr), Id()); // the manager may show the next game in it
}

// From where it was registered, or rounding would let it drift while the player drags the window's edge.
void PMInteractiveIcon::RepositionIcon(Vector2 oldScreenSize) {
    Vector2 screen = ScreenSize();
    if (isSceneIcon || screen == oldScreenSize) return;
    // An x of 500 registered in a width of 1000 becomes 750 at 1500, and 500 again at 1000. Id()
    // is computed from this place and changes with it, while RegisteredId() keeps the old number,
    // so an Id() stored across a resize no longer finds the icon.
    place.x = int(float(registered.x) * screen.x / registeredScreen.x);
    place.y = int(float(registered.y) * screen.y / registeredScreen.y);
    if (object && isShown) Place();
}

void PMInteractiveIcon::Clicked() {
    PMLogger::Info("PMInteractiveIcon Display Store");
    TextMap parameters;
    parameters.Set("appId", appId);
    PluginManager::LogEvent("InteractiveIcon DisplayStore", parameters);
    AppsFlyerReporter::OpenStoreAndReport(appId, "af_cross_promotion", "icons", "ii");
    IconClickedEvent.Raise(Id());
}

} // namespace PM
