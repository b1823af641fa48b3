#pragma once

#include "engine/ui/Gui.h"

namespace engine {

// The pass over all immediate screens of a frame: who is under the pointer, who is held, who is edited. The
// control that lies in front gets the press; only what was drawn in the last frame can be pressed.
class GuiPass {
public:
    static void Run();
    // Whether an immediate control lies at this point of the screen (pixels from the lower left).
    static bool Takes(const Vector2& screenPoint);
    static GuiPass& Get();

    using Id = std::uint64_t; // 0 is none

    // Where controls without a rectangle go.
    struct Group {
        Rect room;      // from the upper left of the screen; what is left of it is free
        Vector2 next;   // of the next control
        Vector2 extent; // the lower right end of all so far
        bool isRow = false;
    };

    Id NextId(int kind, std::string_view text); // stays the same while the screen does
    // Resolves the place of a control; its natural size counts where nothing else is said.
    Rect Place(const GuiPlace& place, Vector2 natural, const GuiStyle& style, bool fillsWidth);
    float RoomWidth(const GuiPlace& place, const GuiStyle& style) const; // for texts that wrap
    void Take(const Rect& area);                                         // the group goes on behind it
    static bool IsVisible(const Rect& area);
    // Adds a control that can be pressed. Answers whether it is held now.
    bool Press(Id id, const Rect& area);
    bool WasClicked(Id id, const Rect& area) const; // released where it was pressed
    void Tip(const Rect& area, std::string_view text);

    std::vector<Group> groups;
    Vector2 pointer;
    Vector2 movement;
    Vector2 wheel;
    bool isDown = false;
    bool wentDown = false;
    bool wentUp = false;
    Id hot = 0;             // under the pointer
    Id active = 0;          // held by it
    Id edited = 0;          // the text field that has the keys
    std::string editedText; // as it was answered last
    Color contentColor = Color::White();
    std::string nextName;
    std::string editedName;
    std::vector<std::pair<Key, KeyModifiers>> usedKeys;
    std::unordered_map<Id, Vector2> contentSizes; // of scroll views, in the last frame

    // What the last frame has shown, for a test that reads the screen. Kept only when asked for.
    struct Caption {
        std::string text;
        std::string name; // of a text field
        Rect area;        // the part in sight, from the upper left of the screen
    };
    inline static bool keepsCaptions = false;
    std::vector<Caption> captions; // rear first
    void Keep(const Rect& area, std::string_view text, std::string_view name = {});

private:
    struct Control {
        Id id = 0;
        Rect area;
    };
    struct Screen {
        Handle<Component> component;
        GuiHook* hook;
    };

    static Rect SeenPart(const Rect& area); // without a size when it is out of sight
    void ReadPointer();
    void Draw(Screen& screen);
    void DrawTip();

    std::vector<Control> controls; // rear first
    std::vector<Control> lastControls;
    std::vector<Screen> screens;
    std::vector<std::pair<Id, int>> counts; // of equal controls on this screen
    Id screenId = 0;
    std::string tip;
    bool wasTouched = false;
};

} // namespace engine
