/*
 * Collects what is wrong with a window as lines of text, each starting with the path of the object
 * concerned. WindowFaults begins with the text checks and then adds those of size, place and reach
 * by keys to the same list. The checks look only at active elements that Sight counts as shown, so
 * the window has to be open, with its selection made, before they run.
 */
#include "tests/support/player/WindowFaults.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/ui/ScrollView.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/HudWindow.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {

using namespace engine;

namespace {

using Faults = std::vector<std::string>;
using Nembrio::UI::Label;

constexpr float leastControlSize = 24; // units
constexpr float leastFontShare = 0.6f; // of the size that it was designed with

template <class T>
std::vector<Handle<T>> ShownBelow(const SceneObject& window) {
    std::vector<Handle<T>> all = window.GetAllBelow<T>();
    std::erase_if(all,
                  [](const Handle<T>& one) { return !one->IsActive() || !Sight::IsShown(one->Object()); });
    return all;
}

// The rows of a list may lie anywhere; the list itself is what has to fit.
bool LeavesScreen(const RectTransform& element) {
    Handle<ScrollView> list = element.Object().Parent()->GetAbove<ScrollView>();
    Rect area = Sight::AreaOf(list ? *list->Viewport() : element);
    // How far the area sticks out at the low and at the high edges; the larger overhang decides,
    // and up to one unit is let pass. An area that starts at -3 leaves the screen by 3.
    Vector2 beyond = Max(-area.Min(), area.Max() - Sight::WholeScreen().Max());
    return std::max(beyond.x, beyond.y) > 1;
}

void CheckControls(const SceneObject& window, Faults& faults) {
    for (const Handle<Selectable>& control : ShownBelow<Selectable>(window)) {
        Vector2 size = control->Rect().Size();
        if (std::min(size.x, size.y) < leastControlSize)
            faults.push_back(Format("{0} has no size: {1} x {2}", control->Object().Path(), size.x, size.y));
        else if (LeavesScreen(control->Rect()))
            faults.push_back(control->Object().Path() + " lies outside the screen");
    }
}

void CheckLabels(const SceneObject& window, Faults& faults) {
    for (const Handle<Label>& label : ShownBelow<Label>(window)) {
        if (IsBlank(label->UnfittedText())) continue;
        // A label designed at 30 is reported below 18. One that has shrunk is not checked for its
        // place as well.
        if (float(label->FontSize()) < leastFontShare * float(label->DefaultFontSize())) {
            faults.push_back(Format("{0} has shrunk from {1} to {2}: {3}", label->Object().Path(),
                                    label->DefaultFontSize(), label->FontSize(), label->UnfittedText()));
        } else if (!label->Object().GetAbove<ScrollView>() && !Sight::IsInView(label->Rect())) {
            faults.push_back(label->Object().Path() + " lies outside the screen");
        }
    }
}

// Controls over the game, and the parts of another control, are there for mouse and fingers.
bool NeedsKeys(const Selectable& control) {
    const SceneObject& object = control.Object();
    if (!control.IsInteractable() || !Sight::ShortcutOf(control).empty()) return false;
    // The order matters: whatever the keys can select needs them, even as a part of another
    // control. The exceptions below concern only controls that cannot be selected.
    if (control.CanBeSelected()) return true;
    Handle<Selectable> whole = object.Parent()->GetAbove<Selectable>();
    // A scroll view does not count as the whole that its contents are parts of, so controls in a
    // list are still checked.
    if (whole && whole->CanBeSelected() && !whole->Get<ScrollView>()) return false;
    return !object.Get<ScrollView>() && !object.GetAbove<NoSelection>() &&
           !object.GetAbove<Nembrio::UI::HudWindow>();
}

void CheckReach(const SceneObject& window, Faults& faults) {
    // The keys need somewhere to start: a selection within this window, and a DefaultSelection
    // below it. Failing either, `ways` stays empty and every shown control that needs keys is
    // reported.
    Handle<Selectable> start = Sight::Selected();
    bool hasStart =
        start && start->Object().IsBelow(window) && window.GetBelow<Nembrio::UI::DefaultSelection>();
    // The decltype only names the type of the map and evaluates nothing, so a null `start` is not
    // dereferenced.
    auto ways = hasStart ? Sight::WaysFrom(*start) : decltype(Sight::WaysFrom(*start))();
    for (const Handle<Selectable>& control : ShownBelow<Selectable>(window)) {
        if (NeedsKeys(*control) && !ways.contains(control.Get()))
            faults.push_back(control->Object().Path() + " is out of the keys' reach");
    }
}

// Only a brace followed by a digit counts: "{0}" does, "{name}" and a brace at the very end do
// not.
bool HasOpenPlace(std::string_view text) {
    for (std::size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
        if (at + 1 < text.size() && std::isdigit(static_cast<unsigned char>(text[at + 1]))) return true;
    }
    return false;
}

bool ShowsKey(const Label& label) {
    std::string text;
    // Text set directly is a key if it looks like one and the localization knows it: it has a dot,
    // no space or line break, and a letter in front. The dot is tested first, which also ensures
    // that there is a character [0] to read.
    if (label.UseNonLocalizedTextInput())
        return Contains(label.UnfittedText(), ".") &&
               label.UnfittedText().find_first_of(" \n") == std::string_view::npos &&
               std::isalpha(std::uint8_t(label.UnfittedText()[0])) &&
               Core::Localization()->TryGetString(label.UnfittedText(), text);
    // Here the test is the other way round: the label has a key, and the fault is that no text is
    // found for it.
    const std::string& key = label.LocalizedStringKey();
    return !key.empty() && !HasOpenPlace(key) && !Core::Localization()->TryGetString(key, text);
}

} // namespace

Faults TextFaults(const SceneObject& window) {
    Faults faults;
    for (const Handle<Label>& label : ShownBelow<Label>(window)) {
        std::string shown(label->UnfittedText());
        if (ShowsKey(*label))
            faults.push_back(label->Object().Path() + " shows a key: " + shown);
        else if (HasOpenPlace(shown))
            faults.push_back(label->Object().Path() + " lacks a parameter: " + shown);
    }
    return faults;
}

Faults WindowFaults(const SceneObject& window) {
    Faults faults = TextFaults(window);
    CheckControls(window, faults);
    CheckLabels(window, faults);
    CheckReach(window, faults);
    return faults;
}

} // namespace Lotmark
