#pragma once

#include "engine/render/Curtain.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "framework/ui/windows/ModalWindow.h"

namespace Nembrio::UI {

// The plain loading window: it covers the screen and only keeps the progress.
class LoadingWindow : public ModalWindow, public ILoadingWindow {
    DESCRIBED(LoadingWindow)

public:
    engine::Handle<engine::Curtain> curtain; // of an opaque window; closed between its transitions

    float LoadingProgress() const override { return loadingProgress; }
    void SetLoadingProgress(float progress) override { loadingProgress = progress; }

protected:
    void OnShown() override;
    void OnWillHide() override;

private:
    float loadingProgress = 0;
};

} // namespace Nembrio::UI
