/*
 * Hands one frame of input to Dear ImGui, collects shapes, pictures, letters and one text edit in
 * a single borderless window over the whole screen, and renders them as the last step of the
 * picture. Begin must come first and End last, since everything between adds to that window.
 * Textures travel through ImGui as invented numbers, places in `pictures`, which Draw swaps for
 * OpenGL names just before rendering. So the list must stay untouched after End until Draw has
 * run, and is emptied by the next Begin.
 */
#include "engine/ui/GuiPainter.h"

#include "engine/input/Input.h"
#include "engine/render/CanvasBatch.h"
#include "engine/render/PictureAtlas.h"
#include "engine/render/Screen.h"
#include "engine/render/drawing/GpuTextures.h"
#include "engine/scene/Component.h"
#include "engine/text/FontFaces.h"

#include <backends/imgui_impl_opengl3.h>
#include <imgui.h>
#include <imgui_internal.h>
#include <imgui_stdlib.h>

namespace engine {
namespace {

// Draw leaves smaller numbers alone, because those are OpenGL names already, such as that of
// ImGui's font texture. The third picture of a frame gets 0x10000002, and Draw subtracts the start
// to find place 2.
constexpr std::intptr_t firstPicture = 0x10000000; // texture numbers from here on are places in `pictures`

std::vector<Ref<Texture>> pictures; // of this frame
bool canDraw = false;               // ImGui's OpenGL part is ready

ImU32 ToImGui(const Color32& color) {
    return IM_COL32(color.r, color.g, color.b, color.a);
}

// A texture used twice keeps its first number, so ImGui can join neighbouring draws of it into one
// command.
ImTextureID NumberOf(const Ref<Texture>& texture) {
    auto found = std::ranges::find(pictures, texture);
    if (found == pictures.end()) found = pictures.insert(pictures.end(), texture);
    return reinterpret_cast<ImTextureID>(firstPicture + (found - pictures.begin()));
}

struct MappedKey {
    ImGuiKey imgui;
    Key key;
};
constexpr MappedKey mappedKeys[] = {
    {ImGuiKey_Tab, Key::Tab},
    {ImGuiKey_LeftArrow, Key::Left},
    {ImGuiKey_RightArrow, Key::Right},
    {ImGuiKey_UpArrow, Key::Up},
    {ImGuiKey_DownArrow, Key::Down},
    {ImGuiKey_PageUp, Key::PageUp},
    {ImGuiKey_PageDown, Key::PageDown},
    {ImGuiKey_Home, Key::Home},
    {ImGuiKey_End, Key::End},
    {ImGuiKey_Insert, Key::Insert},
    {ImGuiKey_Delete, Key::Delete},
    {ImGuiKey_Backspace, Key::Backspace},
    {ImGuiKey_Enter, Key::Return},
    {ImGuiKey_Escape, Key::Escape},
    {ImGuiKey_KeyPadEnter, Key::KeypadEnter},
    {ImGuiKey_A, Key('a')},
    {ImGuiKey_C, Key('c')},
    {ImGuiKey_V, Key('v')},
    {ImGuiKey_X, Key('x')},
    {ImGuiKey_Y, Key('y')},
    {ImGuiKey_Z, Key('z')},
};

int loadedSize = 0; // of the font in which texts are edited

// ImGui counts a font's size from the highest to the lowest letter.
void LoadFont(ImGuiIO& io, int size) {
    // EditText divides by this to scale the font to the size a field wants.
    loadedSize = size;
    // Pairs of first and last character, closed by 0. ImGui keeps only the pointer until the atlas
    // is built.
    static const ImWchar letters[] = {0x20, 0x24F, 0x370, 0x52F, 0x1E00, 0x1EFF, 0x2010, 0x2040, 0};
    FontFaces& faces = FontFaces::Of(*Font::BuiltIn());
    const std::string& path = faces.files[0].paths[0];
    // With a size of 16, an ascent of 0.95 and a descent of 0.25 this asks for 19.2. Without a
    // main face it is 0, which leads to ImGui's own font below.
    float letterHeight = faces.Main() ? float(size) * (faces.Main()->ascent + faces.Main()->descent) : 0;
    if (letterHeight <= 0 || !io.Fonts->AddFontFromFileTTF(path.c_str(), letterHeight, nullptr, letters))
        io.Fonts->AddFontDefault();
    unsigned char* pixels = nullptr; // built here, so that it also works without a window
    int width = 0, height = 0;
    io.Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
}

void Start(int fontSize) {
    ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    // Keeps ImGui from reading and writing a settings file.
    io.IniFilename = nullptr;
    // ImGui looks its keys up in KeysDown through this map, so FeedKeys can use the engine's key
    // numbers as indices.
    for (const MappedKey& mapped : mappedKeys) io.KeyMap[mapped.imgui] = int(mapped.key);
    io.GetClipboardTextFn = [](void*) {
        // ImGui reads the returned pointer after the call, so the text has to outlive it.
        static std::string text;
        text = input.Clipboard();
        return text.c_str();
    };
    io.SetClipboardTextFn = [](void*, const char* text) { input.SetClipboard(text); };
    LoadFont(io, fontSize);
}

// Strokes reach ImGui as keys that are down for one frame.
void FeedKeys(ImGuiIO& io) {
    std::ranges::fill(io.KeysDown, false);
    io.KeyShift = io.KeyCtrl = io.KeyAlt = false;
    for (const TypedKey& typed : input.TypedKeys()) {
        if (typed.key == Key::None) {
            io.AddInputCharacter(typed.character);
        } else if (int(typed.key) < IM_ARRAYSIZE(io.KeysDown)) {
            // The modifiers hold for ImGui's whole frame, so the last key in the list decides
            // them.
            io.KeysDown[int(typed.key)] = true;
            io.KeyShift = typed.modifiers.shift;
            io.KeyCtrl = typed.modifiers.ctrl;
            io.KeyAlt = typed.modifiers.alt;
        }
    }
}

// The last step of the picture.
void Draw() {
    ImDrawData* data = ImGui::GetDrawData();
    // ImGui has no draw data before its first Render, nor between NewFrame and Render.
    if (!canDraw || !data) return;
    for (int i = 0; i < data->CmdListsCount; ++i) {
        for (ImDrawCmd& command : data->CmdLists[i]->CmdBuffer) {
            std::intptr_t number = reinterpret_cast<std::intptr_t>(command.TextureId);
            if (number < firstPicture) continue;
            Ref<Texture> texture = pictures[std::size_t(number - firstPicture)];
            std::uint32_t name = texture ? GpuTextures::Prepare(*texture, true) : 0;
            // Written into the command itself, so a second run over the same data finds an OpenGL
            // name and skips it.
            command.TextureId = reinterpret_cast<ImTextureID>(std::intptr_t(name));
        }
    }
    ImGui_ImplOpenGL3_RenderDrawData(data);
}

} // namespace

void GuiPainter::Begin(int fontSize, Vector2 pointer, bool isDown) {
    // Only the first call's font size is loaded; other sizes come from scaling.
    if (!ImGui::GetCurrentContext()) Start(fontSize);
    // Tried again each frame until a window is open and the OpenGL part has started; until then
    // controls still run, but Draw returns early.
    if (!canDraw && Screen::IsOpen()) {
        canDraw = ImGui_ImplOpenGL3_Init("#version 330");
        SetLastStep(Draw);
    }
    if (canDraw) ImGui_ImplOpenGL3_NewFrame();
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {float(Screen::Width()), float(Screen::Height())};
    // ImGui asserts that the time is above zero after its first frame.
    io.DeltaTime = std::max(Clock::UnscaledFrameTime(), 0.0001f);
    io.MousePos = {pointer.x, pointer.y};
    io.MouseDown[0] = isDown;
    FeedKeys(io);
    pictures.clear();
    ImGui::NewFrame();
    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize(io.DisplaySize);
    // Without padding and border the window's inside starts at 0, 0 and covers the screen.
    // ImGui::Begin reads both values, so they can be popped right after it.
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowBorderSize, 0);
    ImGui::Begin("Gui", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoMove |
                     ImGuiWindowFlags_NoSavedSettings | ImGuiWindowFlags_NoNav);
    ImGui::PopStyleVar(2);
}

void GuiPainter::End() {
    ImGui::End();
    ImGui::Render();
}

void GuiPainter::Fill(const Rect& area, const Color& color) {
    if (color.a <= 0) return;
    ImGui::GetWindowDrawList()->AddRectFilled({area.x, area.y}, {area.Max().x, area.Max().y},
                                              ToImGui(color.To32()));
}

void GuiPainter::Text(const TextLayout& layout, Vector2 place) {
    ImDrawList& list = *ImGui::GetWindowDrawList();
    // Whole pixels keep the letters from being blurred between two.
    place = {std::round(place.x), std::round(place.y)};
    int page = -1;
    for (const TextQuad& quad : layout.Quads()) {
        const CanvasVertex& from = quad.corners[0];
        const CanvasVertex& to = quad.corners[2];
        int own = int(from.coordinates.x);
        // Changing the texture starts a new draw command, so it happens only where the page
        // changes. It must come before PrimReserve, which counts its indices into the current
        // command.
        if (own != page) {
            if (page >= 0) list.PopTextureID();
            list.PushTextureID(NumberOf(PictureAtlas::Page(own)));
            page = own;
        }
        list.PrimReserve(6, 4);
        // Corners 0 and 2 lie opposite each other. Both subtract the page of the first, so a right
        // edge at exactly 3.0 on page 2 becomes 1 and not 0.
        list.PrimRectUV({place.x + from.position.x, place.y - from.position.y},
                        {place.x + to.position.x, place.y - to.position.y},
                        {from.coordinates.x - float(page), from.coordinates.y},
                        {to.coordinates.x - float(page), to.coordinates.y}, ToImGui(from.color));
    }
    if (page >= 0) list.PopTextureID();
}

void GuiPainter::Picture(const Ref<Texture>& texture, const Rect& area, const Color& color) {
    if (!texture) return;
    // The texture's v runs upwards, so the upper left corner takes 0, 1.
    ImGui::GetWindowDrawList()->AddImage(NumberOf(texture), {area.x, area.y}, {area.Max().x, area.Max().y},
                                         {0, 1}, {1, 0}, ToImGui(color.To32()));
}

// Cuts with the clip already in force, so a nested one can only narrow it. Each call needs its
// PopClip.
void GuiPainter::PushClip(const Rect& area) {
    ImGui::PushClipRect({area.x, area.y}, {area.Max().x, area.Max().y}, true);
}
void GuiPainter::PopClip() {
    ImGui::PopClipRect();
}
Rect GuiPainter::Clip() {
    const ImDrawList& list = *ImGui::GetWindowDrawList();
    ImVec2 min = list.GetClipRectMin(), max = list.GetClipRectMax();
    return Rect::FromMinMax({min.x, min.y}, {max.x, max.y});
}

// All fields share one ImGui id, so ImGui would go on with its own copy of the earlier text. With
// isLoaded that copy is dropped and the focus set anew, which makes it read `text` again.
bool GuiPainter::EditText(const Rect& area, std::string& text, const Edit& edit) {
    if (edit.isLoaded) {
        ImGui::ClearActiveID();
        ImGui::SetKeyboardFocusHere();
    }
    ImGui::SetCursorScreenPos({area.x, area.y});
    // An edit at 24 with a font loaded at 16 scales by 1.5. It comes before the padding below,
    // which needs the scaled font size.
    ImGui::SetWindowFontScale(float(edit.fontSize) / float(loadedSize));
    ImGui::PushStyleColor(ImGuiCol_FrameBg, IM_COL32(0, 0, 0, 0));
    ImGui::PushStyleColor(ImGuiCol_Text, ToImGui(edit.color.To32()));
    ImVec2 size = {area.width, area.height};
    if (edit.isMultiline) {
        ImGui::InputTextMultiline("##edit", &text, size);
    } else {
        // Centres the line: a height of 30 and a font of 16 leave 7 above and below. Areas lower
        // than the font get 0.
        ImGui::PushStyleVar(ImGuiStyleVar_FramePadding,
                            {4, std::max((area.height - ImGui::GetFontSize()) / 2, 0.0f)});
        ImGui::PushItemWidth(area.width);
        ImGui::InputText("##edit", &text);
        ImGui::PopItemWidth();
        ImGui::PopStyleVar();
    }
    // Asks about the last item, so no other may come between. ClearActiveID above can look like an
    // ending too, hence the check of isLoaded.
    bool isOver = ImGui::IsItemDeactivated() && !edit.isLoaded;
    ImGui::PopStyleColor(2);
    ImGui::SetWindowFontScale(1);
    return !isOver;
}

} // namespace engine
