/*
 * Makes a button for each id and paints the one in force. A press marks its button and then raises
 * Chosen, while a call to Mark from outside only paints, so a page can show a stored value without
 * setting it again.
 */
#include "game/screens/settings/Choices.h"

#include "engine/ui/Image.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Choices) {
    c.Base<Component>().FIELD(button).FIELD(chosenColor).FIELD(otherColor);
}

Nembrio::UI::Label& Choices::Add(const std::string& id) {
    using Nembrio::UI::Button;
    Handle<SceneObject> choice = button->Create(&Object());
    choice->SetName(id);
    choice->SetLayer(Object().Layer(), true);
    choice->Get<Button>()->Click.Add(this, [this, id](Button&) {
        Mark(id);
        Chosen.Raise(id);
    });
    return *choice->GetBelow<Nembrio::UI::Label>(true);
}

// An id that no button bears leaves all of them unchosen. Each child needs an Image and an object
// named "Chosen" below it, so nothing else belongs under this object.
void Choices::Mark(std::string_view id) {
    for (const Ref<SceneObject>& choice : Object().Children()) {
        bool isChosen = choice->Name() == id;
        choice->Get<Image>()->SetColor(isChosen ? chosenColor : otherColor);
        choice->FindBelow("Chosen")->Get<Image>()->SetEnabled(isChosen);
    }
}

} // namespace Lotmark
