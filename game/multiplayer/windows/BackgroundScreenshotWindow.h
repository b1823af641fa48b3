#pragma once

#include "engine/ui/RawImage.h"
#include "framework/ui/windows/ModalWindow.h"

namespace Lotmark::Multiplayer {

// Shows the game as it last was, while cars come and go behind it.
class BackgroundScreenshotWindow : public Nembrio::UI::ModalWindow {
    DESCRIBED(BackgroundScreenshotWindow)

public:
    engine::Handle<engine::RawImage> image;

    static void ShowLastPicture(engine::RawImage& image); // hides it when there is none

protected:
    void OnWillShow() override;
    void OnHidden() override;
};

} // namespace Lotmark::Multiplayer
