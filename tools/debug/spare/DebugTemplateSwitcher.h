#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "framework/ui/localization/Label.h"

namespace Working {

// Shows the templates of a list, one after the other.
class DebugTemplateSwitcher final : public engine::Component {
    DESCRIBED(DebugTemplateSwitcher)

public:
    std::vector<engine::Ref<engine::Template>> templatesToSwitch;
    int index = 0;
    bool loadNextTemplate = false;     // in the next frame
    bool releaseBeforeLoading = false; // else whichever is shown 2 s after a switch goes
    engine::Handle<engine::SceneObject> activeTemplate;

    void LoadNextTemplate();
    void LoadTemplate(int place); // at the top of the scene; nothing outside the list
    void UnloadTemplate();

    void OnFrame() override;

private:
    engine::Routine UnloadLater();
};

// The caption of a switcher's screen.
class SwitchTemplatePanel final : public engine::Component {
    DESCRIBED(SwitchTemplatePanel)

public:
    engine::Handle<Nembrio::UI::Label> currentTemplateName;
};

struct TemplateData {
    std::string path;
};

struct TemplatesCategory {
    std::string name;
    std::vector<TemplateData> templates;
};

} // namespace Working
