#pragma once

#include "engine/ui/Gui.h"
#include "tools/debug/tester/TouchArea.h"

namespace PM::Testing {

// Where on the screen a counter stands.
enum class DisplayPositionEnum : std::int32_t {
    TopLeft = 0,
    TopCenter = 1,
    TopRight = 2,
    MiddleLeft = 3,
    MiddleCenter = 4,
    MiddleRight = 5,
    BottomLeft = 6,
    BottomCenter = 7,
    BottomRight = 8
};

// A small box with figures over the game. The configuration says whether it shows, and where; a touch begins
// its figures anew.
class Counter : public engine::Component, public engine::GuiHook {
    DESCRIBED(Counter)

public:
    bool IsShown() const { return showsGui; }
    virtual void Show();
    virtual void Hide();
    virtual void Reset() = 0;
    virtual void UpdateParameters() = 0; // after each configuration

    // The place that the remote parameter names by its code, such as "TLEFT", or else the usual one.
    DisplayPositionEnum GetDisplayPosition(std::string_view remoteParameterName) const;
    engine::Rect Area() const; // from the upper left

    void OnCreated() override;
    void OnGui(engine::Gui& gui) override;

protected:
    virtual std::string Text() const = 0;
    // By whether that remote parameter is "TRUE".
    void ShowOrHide(std::string_view remoteParameterName);

    DisplayPositionEnum displayPosition = DisplayPositionEnum::BottomLeft;
    DisplayPositionEnum defaultPosition = DisplayPositionEnum::BottomLeft;
    int displayLinesCount = 4;
    float counterWidthRatio = 0.2f; // of the screen's width

private:
    engine::Handle<TouchArea> touchArea;
};

} // namespace PM::Testing
