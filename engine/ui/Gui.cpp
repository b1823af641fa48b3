/*
 * Draws controls at the moment they are called and answers their result from the same call, so no
 * control object exists between frames. The caller keeps the values, such as a text, a toggle's
 * state, a window's place or a scroll position, and passes them in again. What must last otherwise
 * lies in the one GuiPass: the control under the pointer, the active and the edited one, and the
 * sizes of scrolled contents. A control typically takes its place, then its id, then asks for
 * presses, and draws last. Rows, columns, areas, windows and scrolls push a group that places what
 * their content calls.
 */
#include "engine/ui/Gui.h"

#include "engine/input/Input.h"
#include "engine/ui/Axis.h"
#include "engine/ui/GuiPainter.h"
#include "engine/ui/GuiPass.h"

namespace engine {
namespace {

constexpr float besideText = 4; // pixels between a control's edge and its text
constexpr float aboveText = 2;
constexpr float shortestField = 80;
constexpr float lineStep = 3; // lines that a step of the wheel scrolls

enum ControlKind { ButtonKind, RepeatKind, ToggleKind, FieldKind, AreaKind, WindowKind, ScrollKind, BarKind };

GuiPass& Pass() {
    return GuiPass::Get();
}

int FontSizeOf(const GuiStyle& style) {
    return style.fontSize > 0 ? style.fontSize : Gui::Skin().fontSize;
}

// The content colour is multiplied in here. Nothing is cut off by the layout, because DrawText
// clips by itself.
TextSettings SettingsFor(const GuiStyle& style, Vector2 box) {
    TextSettings settings;
    settings.size = FontSizeOf(style);
    settings.color = style.textColor * Pass().contentColor;
    settings.alignment = style.alignment;
    settings.box = box;
    settings.pivot = {0, 1};
    settings.wraps = style.wordWrap;
    settings.cutsOff = false;
    settings.isRich = style.richText;
    return settings;
}

void DrawText(const Rect& area, std::string_view text, const GuiStyle& style) {
    static TextLayout layout; // kept for its memory
    if (text.empty()) return;
    Pass().Keep(area, text);
    // An area of 100 by 30 leaves a box of 92 by 26 for the text. The clip is set only when the
    // text is larger than the whole area, so a text that merely reaches into the margin is drawn
    // without one.
    Vector2 box = {area.width - 2 * besideText, area.height - 2 * aboveText};
    layout.Build(text, SettingsFor(style, box));
    bool isCut = layout.Size().x > area.width || layout.Size().y > area.height;
    if (isCut) GuiPainter::PushClip(area);
    GuiPainter::Text(layout, area.Min() + Vector2{besideText, aboveText});
    if (isCut) GuiPainter::PopClip();
}

// The size that a control takes for its text.
Vector2 NaturalSize(const GuiPlace& place, std::string_view text, const GuiStyle& style) {
    Vector2 around = {2 * besideText, 2 * aboveText};
    if (!style.wordWrap) return Gui::TextSize(text, style) + around;
    float width = Pass().RoomWidth(place, style);
    // TextHeight already contains the margins above and below, so they are not added again as in
    // the line for unwrapped text.
    return {width, Gui::TextHeight(text, style, width)};
}

Rect PlaceFor(const GuiPlace& place, std::string_view text, const GuiStyle& style, bool fillsWidth) {
    // With a given rectangle the text need not be measured.
    Vector2 natural = place.rect ? Vector2() : NaturalSize(place, text, style);
    return Pass().Place(place, natural, style, fillsWidth);
}

Color Lit(const Color& color, float by) {
    // Moves the colour towards white and leaves its opacity: 0.3 lit by 0.15 becomes 0.3 + 0.7 *
    // 0.15 = 0.405.
    return Lerp(color, Color{1, 1, 1, color.a}, by);
}

void DrawButton(const Rect& area, const GuiText& text, const GuiStyle& style, GuiPass::Id id, bool isHeld) {
    if (!GuiPass::IsVisible(area)) return;
    // While any control is active, no button lights up merely because the pointer is over it.
    bool isHot = Pass().hot == id && !Pass().active;
    GuiPainter::Fill(area, isHeld  ? Lit(style.background, 0.35f)
                           : isHot ? Lit(style.background, 0.15f)
                                   : style.background);
    DrawText(area, text.text, style);
    Pass().Tip(area, text.tip);
}

std::string EditField(const GuiPlace& place, std::string_view text, const GuiStyle& style, bool isMultiline) {
    GuiPass& pass = Pass();
    Vector2 natural;
    if (!place.rect) {
        // With a font size of 16 a single line is 16 * 1.25 + 4 = 24 pixels high.
        natural = {shortestField, float(FontSizeOf(style)) * 1.25f + 2 * aboveText};
        if (isMultiline) natural.y = Gui::TextHeight(text, style, pass.RoomWidth(place, style));
    }
    Rect area = pass.Place(place, natural, style, true);
    // By its name it stays the same one while fields before it come and go.
    std::string name = std::exchange(pass.nextName, {});
    GuiPass::Id id = pass.NextId(isMultiline ? AreaKind : FieldKind, name);
    pass.Press(id, area);
    // Only a press on a field that is not yet edited begins; a further press inside it leaves the
    // noted text alone.
    bool begins = pass.wentDown && pass.hot == id && pass.edited != id;
    if (begins) {
        pass.edited = id;
        pass.editedText = text;
        pass.editedName = name;
    }
    // A field out of sight answers its text unchanged and remains the edited one.
    if (!GuiPass::IsVisible(area)) return std::string(text);
    GuiPainter::Fill(area, style.background);
    if (!name.empty()) pass.Keep(area, text, name);
    if (pass.edited != id) {
        DrawText(area, text, style);
        return std::string(text);
    }
    std::string edited(text);
    // The second value says that the caller's text differs from what this field answered last
    // time, so it was changed from outside while being edited.
    GuiPainter::Edit edit = {isMultiline, !begins && text != pass.editedText, FontSizeOf(style),
                             style.textColor};
    // A false answer ends the editing, but the text of this last call is still handed back.
    if (!GuiPainter::EditText(area, edited, edit)) pass.edited = 0;
    pass.editedText = edited;
    return edited;
}

// Runs what stands inside a window, area, row or column, whatever happens there.
template <class Content>
GuiPass::Group Inside(GuiPass::Group group, const Content& content) {
    std::vector<GuiPass::Group>& groups = Pass().groups;
    // The destructor of Leave brings the groups back to this depth even when the content throws.
    // The returned group is copied before that happens. push_back may move the groups in memory,
    // so a reference to one that was taken before Inside must not be used after it.
    std::size_t depth = groups.size();
    groups.push_back(group);
    struct Leave {
        std::size_t depth;
        ~Leave() { Pass().groups.resize(depth); }
    } leave{depth};
    content();
    return groups.back();
}

struct Clipped {
    explicit Clipped(const Rect& area) { GuiPainter::PushClip(area); }
    ~Clipped() { GuiPainter::PopClip(); }
};

// A bar beside a scrolled content. Answers the new position along its axis.
float ScrollBar(const Rect& bar, Axis axis, float position, float hidden, float shown,
                const GuiStyle& style) {
    GuiPass& pass = Pass();
    int i = int(axis);
    GuiPass::Id id = pass.NextId(BarKind, axis == Axis::Horizontal ? "x" : "y");
    GuiPainter::Fill(bar, style.background);
    // The position runs from 0 to hidden, and hidden must be above 0 because it divides; Scroll
    // calls this only when the content exceeds the view. With a bar of 200, shown 200 and hidden
    // 600 the thumb is 200 * 200 / 800 = 50 long and has a way of 150, so position 300 puts it at
    // 75.
    float length = bar.Size()[i];
    // The thumb is at least 20 pixels long, or as long as the bar if that is shorter. A way of at
    // least 1 then avoids a division by zero.
    float thumbLength = std::max(length * shown / (shown + hidden), std::min(20.0f, length));
    float way = std::max(length - thumbLength, 1.0f);
    if (pass.Press(id, bar)) {
        // The press brings the thumb's middle to the pointer; after that only movement counts. In
        // the example above, 15 pixels of drag scroll by 15 / 150 * 600 = 60.
        if (pass.wentDown)
            position = (pass.pointer[i] - bar.Min()[i] - thumbLength / 2) / way * hidden;
        else
            position += pass.movement[i] / way * hidden;
        position = std::clamp(position, 0.0f, hidden);
    }
    Rect thumb = bar;
    (axis == Axis::Horizontal ? thumb.x : thumb.y) += way * position / hidden;
    (axis == Axis::Horizontal ? thumb.width : thumb.height) = thumbLength;
    GuiPainter::Fill(thumb, Gui::Skin().thumb.background);
    return position;
}

} // namespace

GuiSkin& Gui::Skin() {
    // Made at the first use and never freed. Callers get the skin itself, so a change to it holds
    // for all later controls that use its styles.
    static GuiSkin& skin = *[] {
        auto* made = new GuiSkin;
        Color dark = {0.1f, 0.1f, 0.12f, 0.8f};
        Color grey = {0.3f, 0.32f, 0.36f, 0.95f};
        made->box.background = dark;
        made->box.alignment = TextAlignment::UpperCentre;
        made->label.wordWrap = true;
        made->button.background = grey;
        made->button.alignment = TextAlignment::MiddleCentre;
        made->textField.background = {0.05f, 0.05f, 0.06f, 0.9f};
        made->textField.alignment = TextAlignment::MiddleLeft;
        made->textArea.background = made->textField.background;
        made->textArea.wordWrap = true;
        made->toggle.alignment = TextAlignment::MiddleLeft;
        made->window.background = {0.12f, 0.13f, 0.16f, 0.95f};
        made->window.alignment = TextAlignment::UpperCentre;
        made->horizontalScrollbar.background = made->verticalScrollbar.background = {0.2f, 0.2f, 0.22f, 0.9f};
        made->horizontalScrollbar.fixedHeight = made->verticalScrollbar.fixedWidth = 14;
        made->thumb.background = {0.6f, 0.62f, 0.66f, 1};
        return made;
    }();
    return skin;
}

void Gui::Box(const GuiPlace& place, const GuiText& text) {
    Box(place, text, Skin().box);
}
void Gui::Box(const GuiPlace& place, const GuiText& text, const GuiStyle& style) {
    Rect area = PlaceFor(place, text.text, style, true);
    if (!GuiPass::IsVisible(area)) return;
    GuiPainter::Fill(area, style.background);
    DrawText(area, text.text, style);
    Pass().Tip(area, text.tip);
}

void Gui::Label(const GuiPlace& place, const GuiText& text) {
    Label(place, text, Skin().label);
}
void Gui::Label(const GuiPlace& place, const GuiText& text, const GuiStyle& style) {
    Box(place, text, style);
}

bool Gui::Button(const GuiPlace& place, const GuiText& text) {
    return Button(place, text, Skin().button);
}
bool Gui::Button(const GuiPlace& place, const GuiText& text, const GuiStyle& style) {
    Rect area = PlaceFor(place, text.text, style, true);
    GuiPass::Id id = Pass().NextId(ButtonKind, text.text);
    // Press comes before WasClicked. Both also run for a button out of sight, as only DrawButton
    // looks at visibility.
    DrawButton(area, text, style, id, Pass().Press(id, area));
    return Pass().WasClicked(id, area);
}

bool Gui::RepeatButton(const GuiPlace& place, const GuiText& text) {
    return RepeatButton(place, text, Skin().button);
}
bool Gui::RepeatButton(const GuiPlace& place, const GuiText& text, const GuiStyle& style) {
    Rect area = PlaceFor(place, text.text, style, true);
    GuiPass::Id id = Pass().NextId(RepeatKind, text.text);
    // True in each frame while it is held and the pointer is still over it, whereas Button answers
    // true for a click.
    bool isHeld = Pass().Press(id, area) && area.Contains(Pass().pointer);
    DrawButton(area, text, style, id, isHeld);
    return isHeld;
}

bool Gui::Toggle(const GuiPlace& place, bool isOn, const GuiText& text) {
    return Toggle(place, isOn, text, Skin().toggle);
}
bool Gui::Toggle(const GuiPlace& place, bool isOn, const GuiText& text, const GuiStyle& style) {
    // The square is as large as the font. With size 16 in an area 24 high it sits 4 pixels below
    // the top, its mark measures 10 by 10, and the text's area begins 20 pixels from the left.
    float side = std::round(float(FontSizeOf(style)));
    Rect area = place.rect ? Pass().Place(place, {}, style, true)
                           : Pass().Place(place, NaturalSize(place, text.text, style) + Vector2{side, 0},
                                          style, true);
    GuiPass::Id id = Pass().NextId(ToggleKind, text.text);
    Pass().Press(id, area);
    // Settled before the drawing, so the mark shows the new state in the same frame.
    if (Pass().WasClicked(id, area)) isOn = !isOn;
    if (!GuiPass::IsVisible(area)) return isOn;
    GuiPainter::Fill(area, style.background);
    Rect box = {area.x + besideText, area.y + std::round((area.height - side) / 2), side, side};
    GuiPainter::Fill(box, Skin().textField.background);
    if (isOn) GuiPainter::Fill({box.x + 3, box.y + 3, side - 6, side - 6}, style.textColor);
    float used = side + besideText;
    DrawText({area.x + used, area.y, area.width - used, area.height}, text.text, style);
    Pass().Tip(area, text.tip);
    return isOn;
}

std::string Gui::TextField(const GuiPlace& place, std::string_view text) {
    return TextField(place, text, Skin().textField);
}
std::string Gui::TextField(const GuiPlace& place, std::string_view text, const GuiStyle& style) {
    return EditField(place, text, style, false);
}
std::string Gui::TextArea(const GuiPlace& place, std::string_view text) {
    return TextArea(place, text, Skin().textArea);
}
std::string Gui::TextArea(const GuiPlace& place, std::string_view text, const GuiStyle& style) {
    return EditField(place, text, style, true);
}

void Gui::Picture(const GuiPlace& place, Ref<Texture> texture) {
    Vector2 size = texture ? Vector2{float(texture->Width()), float(texture->Height())} : Vector2();
    Rect area = Pass().Place(place, size, {}, false);
    if (GuiPass::IsVisible(area)) GuiPainter::Picture(texture, area, Pass().contentColor);
}

Rect Gui::Window(int id, const Rect& place, const GuiText& title, const std::function<void()>& content) {
    return Window(id, place, title, Skin().window, content);
}
Rect Gui::Window(int id, const Rect& place, const GuiText& title, const GuiStyle& style,
                 const std::function<void()>& content) {
    // The id comes from the caller's number and not from the title, so the title may change during
    // a drag.
    GuiPass::Id control = Pass().NextId(WindowKind, std::to_string(id));
    Rect area = place;
    if (Pass().Press(control, area)) {
        // The moved place is only answered, not kept: the caller must pass it in again next time,
        // or the window jumps back.
        area.x += Pass().movement.x;
        area.y += Pass().movement.y;
    }
    GuiPainter::Fill(area, style.background);
    DrawText(area, title.text, style);
    Clipped clipped(area);
    // The content begins below the title, 24 pixels down at font size 16, or at the very top
    // without one.
    float head = title.text.empty() ? 0 : float(FontSizeOf(style)) * 1.25f + 2 * aboveText;
    Inside({area, {area.x, area.y + head}, area.Min(), false}, content);
    return area;
}

void Gui::Area(const Rect& place, const std::function<void()>& content) {
    Rect area = Pass().Place(place, {}, {}, false);
    Clipped clipped(area);
    Inside({area, area.Min(), area.Min(), false}, content);
}

void Gui::Row(const std::function<void()>& content, const GuiPlace& place) {
    const GuiPass::Group& outer = Pass().groups.back();
    // A given rectangle leaves the outer group alone. Otherwise the row may use all the room that
    // is left, and only afterwards takes what its content filled, but no less than place.size:
    // content of 120 by 24 with a size of {200, 0} takes 200 by 24.
    Rect room =
        place.rect ? Pass().Place(place, {}, {}, false) : Rect::FromMinMax(outer.next, outer.room.Max());
    GuiPass::Group done = Inside({room, room.Min(), room.Min(), true}, content);
    if (place.rect) return;
    Vector2 size = Max(done.extent - room.Min(), place.size);
    Pass().Take({room.x, room.y, size.x, size.y});
}

void Gui::Column(const std::function<void()>& content, const GuiPlace& place) {
    const GuiPass::Group& outer = Pass().groups.back();
    Rect room =
        place.rect ? Pass().Place(place, {}, {}, false) : Rect::FromMinMax(outer.next, outer.room.Max());
    // The width is settled before the content runs, because controls inside take theirs from the
    // room. With 600 left and a largest width of 300 the column gets 300.
    if (place.size.x > 0) room.width = place.size.x;
    if (place.largest.x > 0) room.width = std::min(room.width, place.largest.x);
    GuiPass::Group done = Inside({room, room.Min(), room.Min(), false}, content);
    if (place.rect) return;
    Vector2 size = Max(done.extent - room.Min(), place.size);
    Pass().Take({room.x, room.y, size.x, size.y});
}

void Gui::Space(float pixels) {
    // Only the next place moves and not the extent, so a space after the last control does not
    // enlarge its group.
    GuiPass::Group& group = Pass().groups.back();
    (group.isRow ? group.next.x : group.next.y) += pixels;
}

Vector2 Gui::Scroll(const GuiPlace& place, Vector2 position, const std::function<void()>& content) {
    GuiPass& pass = Pass();
    const GuiPass::Group& outer = pass.groups.back();
    Rect area = pass.Place(place, outer.room.Max() - outer.next, {}, false);
    GuiPass::Id id = pass.NextId(ScrollKind, "");
    // The size measured at the last call, zero at the first, decides on the bars, since the
    // content runs only later. The reference is held while that content runs, and a scroll inside
    // it may add entries, so contentSizes must be a container whose references survive this.
    Vector2& size = pass.contentSizes[id];
    const GuiStyle& upright = Skin().verticalScrollbar;
    const GuiStyle& flat = Skin().horizontalScrollbar;
    float barWidth = Skin().thumb.fixedWidth > 0 ? Skin().thumb.fixedWidth : upright.fixedWidth;
    Rect view = area;
    if (size.y > view.height) view.width -= barWidth;
    if (size.x > view.width + 0.5f) view.height -= flat.fixedHeight;
    // It captures size by reference, so after the content has run it clamps to the new size.
    auto clamped = [&](Vector2 wanted) { return Max(Min(wanted, size - view.Size()), Vector2()); };
    if (view.Contains(pass.pointer) && pass.wheel != Vector2()) {
        float line = float(Skin().fontSize) * 1.25f;
        // Clamped before the step, so that a position far beyond the end reacts at once: with
        // content of 1000 in a view of 400, 5000 becomes 600, and one step of 3 * 20 pixels at
        // font size 16 leads to 540.
        position = clamped(position) - Vector2{-pass.wheel.x, pass.wheel.y} * (lineStep * line);
    }
    Vector2 shown = clamped(position);
    Vector2 hidden = size - view.Size();
    Vector2 barred = shown;
    if (size.y > view.height)
        barred.y = ScrollBar({view.Max().x, area.y, barWidth, view.height}, Axis::Vertical, shown.y, hidden.y,
                             view.height, upright);
    if (size.x > view.width + 0.5f)
        barred.x = ScrollBar({area.x, view.Max().y, view.width, flat.fixedHeight}, Axis::Horizontal, shown.x,
                             hidden.x, view.width, flat);
    // Only a moved bar replaces the caller's position. Otherwise it stays unclamped until the end,
    // so a position given at the first call, when the size is still zero, is not lost.
    if (barred != shown) position = shown = barred;
    // The bars lie outside the view, so they must be drawn before this clip is set.
    Clipped clipped(view);
    // The content moves by whole pixels, and its room is far higher than the view, so that the
    // view does not limit it downwards.
    Vector2 start = view.Min() - Vector2{std::round(shown.x), std::round(shown.y)};
    Rect room = {start.x, start.y, view.width, std::max(view.height, 1e6f)};
    GuiPass::Group done = Inside({room, start, start, false}, content);
    size = done.extent - start;
    return clamped(position); // the end may have moved
}

void Gui::SetContentColor(const Color& color) {
    // Stays for all later controls until it is set again. It tints pictures and the texts of
    // DrawText, but not backgrounds or a field while it is edited.
    Pass().contentColor = color;
}

float Gui::TextHeight(std::string_view text, const GuiStyle& style, float width) {
    static auto& known = *new std::unordered_map<std::uint64_t, float>;
    // The width counts in eighths of a pixel. Whatever else of a style comes to change the height
    // must join this key, or an old height is answered.
    std::uint64_t key = std::hash<std::string_view>()(text) * 31 + std::uint64_t(width * 8);
    key = key * 31 + std::uint64_t(FontSizeOf(style)) * 4 + unsigned(style.wordWrap) * 2 +
          unsigned(style.richText);
    // Texts that change each frame would let it grow without end, so it starts anew beyond 20,000
    // entries.
    if (known.size() > 20'000) known.clear();
    auto [entry, isNew] = known.try_emplace(key);
    if (!isNew) return entry->second;
    static TextLayout layout;
    TextSettings settings = SettingsFor(style, {width - 2 * besideText, 0});
    settings.measuresOnly = settings.beyondBox = true;
    layout.Build(text, settings);
    return entry->second = layout.Size().y + 2 * aboveText;
}

Vector2 Gui::TextSize(std::string_view text, const GuiStyle& style) {
    static TextLayout layout;
    TextSettings settings = SettingsFor(style, {});
    settings.wraps = false;
    settings.measuresOnly = settings.beyondBox = true;
    layout.Build(text, settings);
    // The width is rounded up, 43.2 to 44, and the margins are left to the caller.
    return {std::ceil(layout.Size().x), layout.Size().y};
}

void Gui::NameNext(std::string_view name) {
    // Waits for the next text field or area, which takes it away; other controls leave it in
    // place.
    Pass().nextName = name;
}
const std::string& Gui::FocusedName() const {
    static const std::string none;
    // Also empty while a field without a name is edited.
    return Pass().edited ? Pass().editedName : none;
}
bool Gui::IsOperated() {
    return Pass().active || Pass().edited;
}

bool Gui::KeyPressed(Key key, KeyModifiers modifiers) const {
    // A key that UseKey has taken counts as not pressed for whoever asks later. The modifiers must
    // match exactly, so a key typed with one more is another key.
    if (std::ranges::find(Pass().usedKeys, std::pair(key, modifiers)) != Pass().usedKeys.end()) return false;
    return std::ranges::any_of(input.TypedKeys(), [&](const TypedKey& typed) {
        return typed.key == key && typed.modifiers == modifiers;
    });
}

bool Gui::UseKey(Key key, KeyModifiers modifiers) {
    if (!KeyPressed(key, modifiers)) return false;
    Pass().usedKeys.emplace_back(key, modifiers);
    return true;
}

} // namespace engine
