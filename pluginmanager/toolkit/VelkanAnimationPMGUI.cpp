#include "pluginmanager/toolkit/VelkanAnimationPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(VelkanAnimationPMGUI) {
    c.Base<Component>();
}

void VelkanAnimationPMGUI::Play(float) {}

void VelkanAnimationPMGUI::PlayReverse() {}

void VelkanAnimationPMGUI::Rewind() {}

void VelkanAnimationPMGUI::RewindReversed() {}

void VelkanAnimationPMGUI::SetLastFrame() {}

void VelkanAnimationPMGUI::SetLastFrameReversed() {}

void VelkanAnimationPMGUI::Stop() {}

void VelkanAnimationPMGUI::Hide() {}

void VelkanAnimationPMGUI::InitStartValues() {}

} // namespace PM
