/*
 * Puts a still picture of the game behind a modal window. The picture is taken each time the
 * window is about to show and dropped once it is hidden. ShowLastPicture is static, so other
 * windows can fill their own image with it.
 */
#include "game/multiplayer/windows/BackgroundScreenshotWindow.h"

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "game/common/util/Util.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(BackgroundScreenshotWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(image);
}

void BackgroundScreenshotWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    ShowLastPicture(*image);
}

void BackgroundScreenshotWindow::ShowLastPicture(RawImage& image) {
    constexpr int widest = 2048; // pixels
    Handle<Camera> camera = PlayersCar::Camera() ? PlayersCar::Camera()->Camera() : Camera::Main();
    int width = std::min(Screen::Width(), widest);
    // Keeps the proportions: 2560 x 1440 becomes 2048 x 1152. The lower bound of 1 prevents a
    // division by zero.
    int height = Screen::Height() * width / std::max(Screen::Width(), 1);
    Ref<Texture> screenShot = camera ? Util::TakeScreenshot(*camera, width, height) : nullptr;
    image.SetTexture(screenShot);
    image.Object().SetActive(bool(screenShot));
}

void BackgroundScreenshotWindow::OnHidden() {
    ModalWindow::OnHidden();
    image->SetTexture(nullptr);
}

} // namespace Lotmark::Multiplayer
