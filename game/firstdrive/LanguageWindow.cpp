/*
 * Builds one button for each language from a template and colours the active one. A click sets the
 * language and runs MarkActive again, which walks over the list's children and finds the active
 * one by its object name.
 */
#include "game/firstdrive/LanguageWindow.h"

#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/localization/ILanguage.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark::FirstDrive {

using namespace engine;
using Nembrio::UI::Button;

DESCRIBE(LanguageWindow) {
    c.Base<Nembrio::UI::StandardWindow>().FIELD(list).FIELD(button).FIELD(activeColor).FIELD(otherColor);
}

void LanguageWindow::Initialize() {
    StandardWindow::Initialize();
    for (const auto& language : Core::Localization()->GetAllLanguages()) {
        Handle<engine::SceneObject> choice = button->Create(list);
        // MarkActive compares this name with the active language's Name, so it must not become the
        // translated name that the label shows.
        choice->SetName(language->Name());
        choice->SetLayer(list->Layer(), true);
        choice->GetBelow<Nembrio::UI::Label>(true)->SetTextDirectly(language->TranslatedName());
        choice->Get<Button>()->Click.Add(this, [this, language](Button&) {
            Core::Localization()->SetActiveLanguage(language);
            MarkActive();
        });
    }
    MarkActive();
}

void LanguageWindow::MarkActive() {
    // Each child of the list is coloured, so whatever is placed there needs an Image.
    for (const Ref<engine::SceneObject>& choice : list->Children()) {
        bool isActive = choice->Name() == Core::Localization()->ActiveLanguage()->Name();
        choice->Get<Image>()->SetColor(isActive ? activeColor : otherColor);
        // The default selection moves along with the active language.
        if (isActive) Get<Nembrio::UI::DefaultSelection>()->first = choice->Get<Button>();
    }
}

} // namespace Lotmark::FirstDrive
