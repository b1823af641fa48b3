/*
 * Asks the animator on the same object for the id behind a parameter's index, then fires or sets
 * that parameter.
 */
#include "game/ui/spare/AnimatorPropertyHelper.h"

#include "engine/animation/Animator.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AnimatorPropertyHelper) {
    c.Base<Component>().METHOD(ToggleProperty).METHOD(SetBoolPropertyToTrue);
}

void AnimatorPropertyHelper::ToggleProperty(int propertiesIndex) {
    Handle<Animator> animator = Get<Animator>();
    animator->SetTrigger(animator->IdOf(propertiesIndex));
}

void AnimatorPropertyHelper::SetBoolPropertyToTrue(int propertyIndex) {
    Handle<Animator> animator = Get<Animator>();
    // Nothing here sets it back to false, so that is left to others.
    animator->Set(animator->IdOf(propertyIndex), true);
}

} // namespace Lotmark
