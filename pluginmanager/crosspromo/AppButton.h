#pragma once

#include "engine/device/OutsideButton.h"

namespace PM {

// A promoted game in the window "More games": a press leads to its store page, or starts it when it is there.
class AppButton : public engine::OutsideButton {
    DESCRIBED(AppButton)

public:
    virtual std::string AppId() const { return ""; }
    bool IsAppInstalled() const;

    void OnCreated() override;

protected:
    virtual void Tap();
};

} // namespace PM
