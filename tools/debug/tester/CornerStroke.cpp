/*
 * Turns the path of the first touch into a list of corners and compares it with the order set by
 * SetSequence. FollowTouch has to run each frame: a touch that begins clears what was entered, and
 * its moves go through Track, which adds a corner when the touch newly enters one. A complete
 * stroke clears the progress, so the next one starts from nothing.
 */
#include "tools/debug/tester/CornerStroke.h"

#include "engine/base/Culture.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM::Testing {

using namespace engine;

namespace {

// Same order as ScreenCorner: SetSequence turns a position here into a corner, and Track turns a
// corner back into its tag.
constexpr std::array<std::string_view, 4> cornerTags = {"TL", "BL", "TR", "BR"};

} // namespace

void CornerStroke::SetSequence(std::string text) {
    sequence.clear();
    text = Culture::Invariant().Upper(text);
    const std::string given = text;
    for (auto [old, tag] : {std::pair("UL", "TL"), {"DL", "BL"}, {"DR", "BR"}, {"UR", "TR"}})
        text = Replace(text, old, tag);
    if (text != given)
        PMLogger::Warning("Sequence converted to: " + text + " - please use new sequence form.");
    if (text.ends_with(';')) text.pop_back();
    if (text.empty()) return PMLogger::Warning("Sequence is empty! You must enter a sequence!");
    std::vector<ScreenCorner> read;
    for (const std::string& tag : Split(text, ";")) {
        auto found = std::ranges::find(cornerTags, tag);
        if (found == cornerTags.end()) {
            return PMLogger::Warning(
                "Sequence is invalid. Not possible to unlock screen with this sequence. "
                "In Sequence use only tags: TL;TR;BL;BR; with semicolon after each one.");
        }
        read.push_back(ScreenCorner(found - cornerTags.begin()));
    }
    sequence = std::move(read);
}

ScreenCorner CornerStroke::CornerAt(Vector2 place) const {
    float x = place.x / float(Screen::Width()), y = place.y / float(Screen::Height());
    bool isLeft = x <= cornerSize, isRight = x >= 1 - cornerSize;
    if (!isLeft && !isRight) return ScreenCorner::None;
    // With cornerSize 0.2 on a 1000 by 500 screen, {100, 450} gives x 0.1 and y 0.9, so TopLeft.
    if (y >= 1 - cornerSize) return isLeft ? ScreenCorner::TopLeft : ScreenCorner::TopRight;
    if (y <= cornerSize) return isLeft ? ScreenCorner::BottomLeft : ScreenCorner::BottomRight;
    return ScreenCorner::None;
}

// Only what moves counts, so a tap enters no corner.
bool CornerStroke::FollowTouch() {
    std::span<const Touch> touches = input.Touches();
    if (touches.empty()) return false;
    if (touches[0].phase == TouchPhase::Began) Reset();
    return touches[0].phase == TouchPhase::Moved && Track(touches[0].position);
}

void CornerStroke::Reset() {
    entered.clear();
    lastCorner = ScreenCorner::None;
}

bool CornerStroke::Track(Vector2 place) {
    ScreenCorner corner = CornerAt(place);
    // lastCorner takes the new value even when it is None, so resting in a corner counts once,
    // while leaving and returning counts again.
    if (std::exchange(lastCorner, corner) == corner || corner == ScreenCorner::None) return false;
    PMLogger::Info([&] { return "AddToInputSequence: " + std::string(cornerTags[std::size_t(corner)]); },
                   LogPriority::Low);
    entered.push_back(corner);
    // Keeps as many corners as the sequence has: for BL;TL;TR, entering TR, BL, TL, TR drops the
    // first TR and matches.
    if (entered.size() > sequence.size()) entered.erase(entered.begin());
    if (sequence.empty() || entered != sequence) return false;
    Reset();
    return true;
}

} // namespace PM::Testing
