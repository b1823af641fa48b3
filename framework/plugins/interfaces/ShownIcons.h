#pragma once

#include "framework/plugins/interfaces/IAds.h"

namespace Nembrio::Plugins {

// Keeps the list of the icons that count as shown, for whoever draws them.
class ShownIcons : public IInteractiveIcons {
public:
    const Texts& ShownVariants() const final { return shownVariants; }
    bool IsShown() const final { return !shownVariants.empty(); }

    void Show(const std::string& variant) final;
    void Hide(const std::string& variant) final;

private:
    Texts shownVariants;
};

} // namespace Nembrio::Plugins
