#pragma once

#include "engine/scene/Calls.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TextElement.h"

namespace engine {

// A button that opens a list to choose one option from. The list is a copy of an inactive object below it:
// its first Selectable is the pattern of an item, with a text for the option.
class Dropdown final : public Selectable {
    DESCRIBED(Dropdown)

public:
    void ClearOptions();
    void AddOption(std::string text);
    void AddOptions(std::span<const std::string> texts);
    std::span<const std::string> Options() const { return options; }

    void SetSelectedIndex(int index, bool tells = true);
    const std::string& SelectedText() const; // empty without options

    Event<int> changed;

    bool IsOpen() const { return bool(list); }
    void Open();
    void Close();

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerClick(PointerEvent& e) override;
    void OnSubmit(UiEvent& e) override;

private:
    void Refresh();

    std::vector<std::string> options;
    int selectedIndex = 0;
    Handle<TextElement> caption;
    Handle<SceneObject> pattern;
    Calls onChanged; // get the index
    Handle<SceneObject> list;
    Handle<SceneObject> blocker;
};

} // namespace engine
