#pragma once

#include "engine/device/DialogScreen.h"
#include "engine/render/Texture.h"

namespace PM {

// A promoted game over the whole game, which goes on below: its picture over all of the screen or framed, a
// cross, and a shade that closes it too. With keys and gamepad the cross comes first, so that nobody opens a
// store by accident.
class CrossPromoScreen : public engine::DialogScreen {
public:
    struct Look {
        engine::Ref<engine::Texture> picture;
        engine::Ref<engine::Texture> cross; // none: the usual one
        bool isFramed = false;
        float dimness = 0.7f; // of the shade, 0 to 1
        bool closesBeside = true;
    };
    CrossPromoScreen(Look look, std::function<void(bool wasClicked)> ended)
        : DialogScreen("PluginManager/CrossPromo/CrossPromo", false), look(std::move(look)),
          ended(std::move(ended)) {}

    void SetPicture(const engine::Ref<engine::Texture>& picture); // one for a window of another shape

private:
    void OnOpened() override;
    void OnFrame() override;
    void OnClosed() override { ended(wasClicked); }
    void Place();

    Look look;
    std::function<void(bool)> ended;
    bool wasClicked = false;
    engine::Handle<engine::OutsideButton> picture;
    engine::Handle<engine::OutsideButton> close;
};

} // namespace PM
