#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Dropdown.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/InputField.h"
#include "framework/ui/controls/Toggle.h"
#include "framework/ui/localization/Label.h"
#include "game/ui/labels/KeyValueLabel.h"
#include "tools/debug/window/PropertySlider.h"

#include <functional>

namespace Lotmark::Performance {

namespace UI = Nembrio::UI;

// Adds the rows of content/Debug/Rows below an object. Captions are shown as they stand, and name their
// objects.
class Form {
public:
    using Text = const std::string&;

    Form() = default;
    explicit Form(engine::Handle<engine::SceneObject> holder) : parent(holder) {}

    engine::SceneObject& Object() const { return *parent; }
    void Clear() const;

    Form Row() const { return Form(Add("Row", "Row")); }
    Form Columns() const { return Form(Add("Columns", "Columns")); } // a row whose parts hang from its top
    Form Column(Text name) const { return Form(Add("Column", name)); }
    Form Share(Text name) const { return Form(Add("Share", name)); } // a column within a row
    // Calls `add` for each index below the count, with a row that takes so many of them.
    void Grid(int count, int columns, const std::function<void(const Form& row, int index)>& add) const;

    void Heading(Text text) const;
    engine::Handle<UI::Label> Label(Text text) const;
    engine::Handle<KeyValueLabel> Pair(Text key, Text value) const;
    engine::Handle<UI::Button> Button(Text caption, std::function<void()> pressed) const;
    engine::Handle<UI::Toggle> Switch(Text caption, bool isOn, std::function<void(bool)> changed) const;
    engine::Handle<UI::InputField> Field(Text name, Text text = "") const;
    engine::Handle<engine::Dropdown> List(Text name, const std::vector<std::string>& options) const;
    engine::Handle<PropertySlider> Slider(Text caption, SliderRange range, std::function<float()> read,
                                          std::function<void(float)> write) const;

    // A slider of a kind that knows what it edits; the caller sets it up and calls its Init.
    template <class Kind>
    engine::Handle<Kind> Slider(Text property, SliderRange range) const {
        engine::Handle<Kind> slider = Add("Slider", property + "Slider")->Add<Kind>();
        slider->property = slider->displayName = property;
        slider->range = range;
        return slider;
    }

private:
    engine::Handle<engine::SceneObject> Add(Text row, Text name) const;

    engine::Handle<engine::SceneObject> parent;
};

} // namespace Lotmark::Performance
