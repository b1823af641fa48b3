/*
 * Builds the rows of the debug panels from templates. The row makers go through Add, which creates
 * the named template below the form's parent and names the object; they then fetch the control
 * they need and fill it in. A form holds no more than a handle to its parent, so its methods are
 * const although they change the scene.
 */
#include "tools/debug/window/Form.h"

#include "engine/scene/Template.h"

namespace Lotmark::Performance {

using namespace engine;

Handle<SceneObject> Form::Add(Text row, Text name) const {
    Handle<SceneObject> made = resources.Load<Template>("Debug/Rows/" + row)->Create(parent);
    made->SetName(name);
    return made;
}

// Rows are switched off first, which takes them from view however long Destroy needs.
void Form::Clear() const {
    for (const Ref<SceneObject>& row : parent->Children()) {
        row->SetActive(false);
        row->Destroy();
    }
}

// The last row is filled up with gaps so that its parts keep the width of the others: 7 items in 5
// columns give a full row, then two items and three gaps. The columns must be above zero, or the
// loop would not end.
void Form::Grid(int count, int columns, const std::function<void(const Form&, int)>& add) const {
    for (int first = 0; first < count; first += columns) {
        Form row = Row();
        for (int i = first; i < first + columns; ++i) {
            if (i < count)
                add(row, i);
            else
                row.Share("Gap");
        }
    }
}

void Form::Heading(Text text) const {
    Add("Heading", "Heading")->Get<UI::Label>()->SetTextDirectly(text);
}

Handle<UI::Label> Form::Label(Text text) const {
    Handle<UI::Label> label = Add("Label", "Label")->Get<UI::Label>();
    label->SetTextDirectly(text);
    return label;
}

Handle<KeyValueLabel> Form::Pair(Text key, Text value) const {
    Handle<KeyValueLabel> pair = Add("KeyValue", key + "Label")->Get<KeyValueLabel>();
    pair->key = key;
    pair->SetLabels(key, value);
    return pair;
}

Handle<UI::Button> Form::Button(Text caption, std::function<void()> pressed) const {
    Handle<UI::Button> button = Add("Button", caption)->Get<UI::Button>();
    button->GetBelow<UI::Label>(true)->SetTextDirectly(caption);
    button->Click.Add(button.Get(), [pressed](UI::Button&) { pressed(); });
    return button;
}

// The state is set before the handler is added, so that setting up the row does not call
// `changed`.
Handle<UI::Toggle> Form::Switch(Text caption, bool isOn, std::function<void(bool)> changed) const {
    Handle<UI::Toggle> toggle = Add("Switch", caption)->Get<UI::Toggle>();
    toggle->GetBelow<UI::Label>(true)->SetTextDirectly(caption);
    toggle->SetIsOn(isOn);
    toggle->ValueChanged.Add(toggle.Get(), std::move(changed));
    return toggle;
}

Handle<UI::InputField> Form::Field(Text name, Text text) const {
    Handle<UI::InputField> field = Add("Field", name)->Get<UI::InputField>();
    field->placeholder->Get<UI::Label>()->SetTextDirectly(name);
    field->SetText(text);
    return field;
}

Handle<Dropdown> Form::List(Text name, const std::vector<std::string>& options) const {
    Handle<Dropdown> list = Add("Dropdown", name)->Get<Dropdown>();
    list->AddOptions(options);
    return list;
}

// Both functions must be in place before Init, which reads the value at once to set the slider.
Handle<PropertySlider> Form::Slider(Text caption, SliderRange range, std::function<float()> read,
                                    std::function<void(float)> write) const {
    Handle<PropertySlider> slider = Slider<PropertySlider>(caption, range);
    slider->read = std::move(read);
    slider->write = std::move(write);
    slider->Init();
    return slider;
}

} // namespace Lotmark::Performance
