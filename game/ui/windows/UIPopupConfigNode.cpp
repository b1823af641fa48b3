#include "game/ui/windows/UIPopupConfigNode.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIPopupIcon) {
    c.FIELD(ID).FIELD(sprite);
}
DESCRIBE(UIPopupButton) {
    c.FIELD(label).FIELD(color).FIELD(useBackRequest).FIELD(optionalImage);
}
DESCRIBE(UIPopupData) {
    c.FIELD(ID).FIELD(iconType).FIELD(title).FIELD(message).FIELD(buttonLabels).FIELD(selectsBackButton);
    c.FIELD(image).FIELD(imageColor).FIELD(secondaryImage).FIELD(secondaryImageColor);
}
DESCRIBE(UIPopupConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(uiPopupIcons).FIELD(uiPopups);
}

} // namespace Lotmark
