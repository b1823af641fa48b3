#include "framework/ui/kit/ProgressBar.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(ProgressBar) {
    c.Base<UiComponent>().FIELD(fill).FIELD(value).METHOD(SetValue);
}

void ProgressBar::SetValue(float part) {
    value = part > 0 ? std::min(part, 1.0f) : 0;
    fill->SetAnchorMax({value, 1});
    fill->Object().SetActive(value > 0);
}

} // namespace Nembrio::UI
