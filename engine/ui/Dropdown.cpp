/*
 * Shows one chosen text and, on a left click or submit, opens a copy of the pattern with an item
 * for each option. Behind the list lies a clear cover over the root canvas; items and cover alike
 * carry a DropdownItem that leads back to the owner. A choice runs from the item through
 * SetSelectedIndex, which refreshes the caption and tells the listeners, to Close, which destroys
 * list and cover. Whether it is open is read from the list handle alone.
 */
#include "engine/ui/Dropdown.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/EventDispatcher.h"

namespace engine {
namespace {

constexpr int listOrder = 30000; // over every other canvas

// An item of an open list.
class DropdownItem final : public UiComponent, public EventHandler {
    DESCRIBED(DropdownItem)

public:
    void OnPointerClick(PointerEvent& e) override {
        if (e.button == PointerButton::Left) Choose();
    }
    void OnSubmit(UiEvent&) override { Choose(); }

    Handle<Dropdown> owner;
    int index = 0; // -1: behind the list, where a press closes it

private:
    // The selection goes back to the owner first, since Close destroys the item that held it. The
    // owner is tested again at the end because listeners of the change may have destroyed it.
    void Choose() {
        if (!owner) return;
        owner->Select();
        if (index >= 0) owner->SetSelectedIndex(index);
        if (owner) owner->Close();
    }
};

DESCRIBE(DropdownItem) {
    c.Name("DropdownItem").Base<UiComponent, EventHandler>();
}

void Stretch(RectTransform& rect) {
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsets({0, 0}, {0, 0});
}

// The arrows lead from item to item, and not to what lies behind the list.
void Chain(std::span<const Handle<Selectable>> items) {
    for (std::size_t i = 0; i < items.size(); ++i) {
        Navigation ways;
        ways.mode = NavigationMode::Given;
        if (i > 0) ways.up = items[i - 1];
        if (i + 1 < items.size()) ways.down = items[i + 1];
        items[i]->SetNavigation(ways);
    }
}

// Gives an object a canvas of its own in front of the others.
void BringToFront(SceneObject& object, int order) {
    object.GetOrAdd<Canvas>()->SetSortingOrder(order);
    object.GetOrAdd<GraphicRaycaster>();
}

} // namespace

DESCRIBE(Dropdown) {
    c.Name("Dropdown").Base<Selectable>();
    c.FIELD(options).FIELD(selectedIndex).FIELD(caption).FIELD(pattern).FIELD(onChanged);
    c.METHOD(SelectedText);
}

void Dropdown::ClearOptions() {
    // The items of an open list hold indices into the old options, so it closes before these go.
    Close();
    options.clear();
    selectedIndex = 0;
    Refresh();
}

void Dropdown::AddOption(std::string text) {
    options.push_back(std::move(text));
    Refresh();
}

void Dropdown::AddOptions(std::span<const std::string> texts) {
    options.insert(options.end(), texts.begin(), texts.end());
    Refresh();
}

const std::string& Dropdown::SelectedText() const {
    static const std::string none;
    return selectedIndex < int(options.size()) ? options[std::size_t(selectedIndex)] : none;
}

void Dropdown::SetSelectedIndex(int index, bool tells) {
    // With 3 options an index of 7 becomes 2. With none the inner max keeps the upper bound at 0,
    // as clamp needs its bounds in order.
    index = std::clamp(index, 0, std::max(int(options.size()) - 1, 0));
    if (selectedIndex == index) return;
    selectedIndex = index;
    Refresh();
    if (!tells) return;
    changed.Raise(index);
    onChanged.Run(Value::Of(index));
}

void Dropdown::Refresh() {
    if (caption) caption->SetText(SelectedText());
}

void Dropdown::OnEnabled() {
    Selectable::OnEnabled();
    if (pattern) pattern->SetActive(false);
    Refresh();
}

void Dropdown::OnDisabled() {
    // The cover hangs below the root canvas and not below this object, so it would outlast the
    // dropdown.
    Close();
    Selectable::OnDisabled();
}

void Dropdown::OnPointerClick(PointerEvent& e) {
    if (e.button == PointerButton::Left) Open();
}
void Dropdown::OnSubmit(UiEvent&) {
    Open();
}

void Dropdown::Open() {
    Handle<engine::Canvas> canvas = Canvas();
    if (IsOpen() || !IsActive() || !IsInteractable() || !pattern || !canvas) return;

    blocker = canvas->Root()->Object().CreateChild("Dropdown Blocker");
    // The cover is clear but still a hit target, so presses beside the list end here; index -1
    // makes Choose close without choosing.
    Handle<Graphic> cover = blocker->Add<Image>();
    cover->SetColor(engine::Color::Clear());
    Stretch(cover->Rect());
    blocker->Add<DropdownItem>()->owner = this;
    blocker->Get<DropdownItem>()->index = -1;
    BringToFront(*blocker, listOrder);

    list = pattern->Clone(&Object());
    list->SetName("Dropdown List");
    list->SetActive(true);
    BringToFront(*list, listOrder + 1);
    Handle<Selectable> item = list->GetBelow<Selectable>(true);
    if (!item) return;
    Handle<SceneObject> first = &item->Object();
    std::vector<Handle<Selectable>> items;
    for (int i = 0; i < int(options.size()); ++i) {
        // The pattern's own item serves option 0 and is the source of the others. It has its
        // DropdownItem by then, so owner and index are set anew on each copy.
        Handle<SceneObject> made = i == 0 ? first : first->Clone();
        made->SetName(options[std::size_t(i)]);
        if (Handle<TextElement> text = made->GetBelow<TextElement>(true))
            text->SetText(options[std::size_t(i)]);
        Handle<DropdownItem> choice = made->GetOrAdd<DropdownItem>();
        choice->owner = this;
        choice->index = i;
        items.push_back(made->Get<Selectable>());
    }
    // Without options the pattern's item would stand there as a choice.
    if (options.empty()) return first->SetActive(false);
    Chain(items);
    items[std::min(std::size_t(selectedIndex), items.size() - 1)]->Select();
}

void Dropdown::Close() {
    if (list) list->Destroy();
    if (blocker) blocker->Destroy();
    list = blocker = nullptr;
}

} // namespace engine
