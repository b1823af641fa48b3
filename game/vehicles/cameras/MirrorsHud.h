#pragma once

#include "framework/ui/windows/HudWindow.h"

namespace engine {
class RawImage;
}

namespace Lotmark::Cameras {

class MirrorCameras;

// Shows the mirrors in the cabin view. Their cameras draw only while it is there.
class MirrorsHud : public Nembrio::UI::HudWindow {
    DESCRIBED(MirrorsHud)

public:
    static constexpr std::string_view WindowKey = "MirrorsHud";

    engine::Handle<engine::RawImage> left;
    engine::Handle<engine::RawImage> right;
    engine::Handle<engine::RawImage> middle;
    float pixelsPerUnit = 0.6f; // of their pictures

    void OnFrame() override;
    void OnDisabled() override;

protected:
    void Initialize() override;
    void OnWillShow() override;

private:
    void Connect(); // the glasses with their cameras

    engine::Handle<MirrorCameras> cameras;
};

} // namespace Lotmark::Cameras
