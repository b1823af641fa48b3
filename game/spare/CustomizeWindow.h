#pragma once

#include "framework/ui/windows/StandardWindow.h"

namespace Kordyn {
class InstalledParts;
}

namespace Lotmark::Garage {

class UIPartElement;

// Goes round the slots of the car on show, and lists for each the parts of the chassis that fit there.
class CustomizeWindow final : public Nembrio::UI::StandardWindow {
    DESCRIBED(CustomizeWindow)

public:
    std::string id;                            // of the vehicle, once it shows,
    engine::Ref<Kordyn::InstalledParts> parts; // and what is saved for it

    void GetParts(); // one element for each type of the current slot
    void ShowNextCarPart();
    void ShowPreviousCarPart();
    void ResetCamera();
    void UnfocusCurrentCar();

protected:
    void OnWillShow() override;
};

} // namespace Lotmark::Garage
