/*
 * Steps through a list of templates and creates objects from them, with the latest in
 * activeTemplate. Setting loadNextTemplate makes OnFrame call LoadNextTemplate once, while
 * LoadTemplate takes a place in the list directly and leaves index as it is. UnloadTemplate
 * destroys whatever activeTemplate holds at that moment.
 */
#include "tools/debug/spare/DebugTemplateSwitcher.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"

namespace Working {

using namespace engine;

DESCRIBE(DebugTemplateSwitcher) {
    c.Base<Component>();
    c.FIELD(templatesToSwitch).FIELD(index).FIELD(loadNextTemplate).FIELD(releaseBeforeLoading);
    c.METHOD(LoadNextTemplate).METHOD(LoadTemplate).METHOD(UnloadTemplate);
}

DESCRIBE(SwitchTemplatePanel) {
    c.Base<Component>().FIELD(currentTemplateName);
}

DESCRIBE(TemplateData) {
    c.FIELD(path);
}

DESCRIBE(TemplatesCategory) {
    c.FIELD(name).FIELD(templates);
}

void DebugTemplateSwitcher::OnFrame() {
    if (std::exchange(loadNextTemplate, false)) LoadNextTemplate();
}

void DebugTemplateSwitcher::LoadNextTemplate() {
    if (templatesToSwitch.empty()) return;
    // Wraps round and mends a negative index: with three templates 2 leads to 0, and so does -5.
    // From the initial 0 the first step shows place 1.
    index = std::max(index + 1, 0) % int(templatesToSwitch.size());
    if (releaseBeforeLoading)
        UnloadTemplate();
    else
        Core::TarselHost()->StartRoutine(UnloadLater());
    activeTemplate = templatesToSwitch[std::size_t(index)]->Create(&Object());
}

void DebugTemplateSwitcher::LoadTemplate(int place) {
    if (releaseBeforeLoading) UnloadTemplate();
    // A place outside the list creates nothing, but the current object has already gone if
    // releaseBeforeLoading is set.
    if (place >= 0 && place < std::ssize(templatesToSwitch))
        activeTemplate = templatesToSwitch[std::size_t(place)]->Create();
}

void DebugTemplateSwitcher::UnloadTemplate() {
    if (activeTemplate) activeTemplate->Destroy();
    activeTemplate = nullptr;
}

Routine DebugTemplateSwitcher::UnloadLater() {
    co_await Seconds(2);
    UnloadTemplate();
}

} // namespace Working
