#pragma once

#include "framework/ui/dialogs/IPredefinedWindows.h"

namespace Nembrio::UI {

// Finds the predefined windows among those of the UI service, by their interfaces.
class PredefinedWindows final : public IPredefinedWindows {
public:
    engine::Handle<ILoadingWindow> LoadingWindow() const override;
    engine::Handle<IMessageDialog> MessageDialog() const override;
    engine::Handle<IMessageDialogWindow> MessageDialogWindow() const override;
    engine::Handle<IWindow> ActivityWindow() const override;
};

} // namespace Nembrio::UI
