/*
 * Flips its object's x scale with the shared InvertCamera setting, so that the mirrored picture
 * turns it back.
 */
#include "game/screens/signs/ReadableInMirror.h"

#include "framework/core/Core.h"
#include "game/common/properties/SharedProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ReadableInMirror) {
    c.Base<Component>();
}

void ReadableInMirror::OnEnabled() {
    if (!Core::IsInitialized()) return; // a scene shown alone
    auto setting = SharedProperties::InvertCamera();
    following = setting->ValueChanged.Add({this, &ReadableInMirror::Follow});
    Follow(setting->Value());
}

void ReadableInMirror::Follow(const bool& isMirrored) {
    // Starting from the absolute width makes repeated calls harmless: 2 and -2 both become -2 when
    // mirrored and 2 when not.
    const float width = std::abs(Transform().LocalScale().x);
    Transform().SetLocalScale(SpaceAxis::X, isMirrored ? -width : width);
}

} // namespace Lotmark
