/*
 * Draws a table of texts in pages, below the testers' strip. Show copies the values and goes back
 * to the first page; OnGui then draws the header with its paging buttons and the rows of the
 * current page. firstRow and scrollPosition carry the place in the table from one frame to the
 * next.
 */
#include "tools/debug/tester/XmlDisplayGUI.h"

#include "engine/base/Text.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"
#include "tools/debug/tester/TesterLook.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(XmlDisplayGUI) {
    c.Base<Component, GuiHook>();
}

namespace {

constexpr std::size_t rowsOnPage = 100;
constexpr float keyWidthRatio = 0.35f;
constexpr float valueWidthRatio = 0.55f;

} // namespace

void XmlDisplayGUI::OnCreated() {
    guiDepth = 1;
    showsGui = false;
}

void XmlDisplayGUI::Show(const TextMap& dictionary, const std::string& key, const std::string& value) {
    PMLogger::Info(*this, [&] { return "Show: " + key; });
    // The map sorts by key, which gives the rows a fixed order that paging by position relies on.
    values = {dictionary.begin(), dictionary.end()};
    headerKey = key;
    headerValue = value;
    firstRow = 0;
    scrollPosition = {};
    showsGui = true;
}

void XmlDisplayGUI::OnGui(Gui& gui) {
    Rect area = PMUtils::MakeRect(0, TesterLook::stripHeightRatio, 1, 0.74f);
    float rowHeight = float(PMUtils::GetPixelHeight(0.04f));
    gui.Box(area, "", TesterLook::Background());
    TesterLook::WideScrollbars wide(0.06f);
    gui.Area(area, [&] {
        // Drawn before the list, so a press on a paging button already changes the rows and the
        // scroll position of this pass.
        DrawHeader(gui, rowHeight);
        Rect list = {0, rowHeight + 4, area.width, area.height - rowHeight - 4};
        scrollPosition = gui.Scroll(list, scrollPosition, [&] { DrawRows(gui, rowHeight); });
    });
}

void XmlDisplayGUI::DrawHeader(Gui& gui, float height) {
    float width = float(PMUtils::GetPixelWidth(1));
    GuiStyle button = TesterLook::Button();
    gui.Label(Rect{0, 0, keyWidthRatio * width, height}, headerKey, TesterLook::Text());
    gui.Label(Rect{keyWidthRatio * width, 0, 0.33f * width, height}, headerValue, TesterLook::Text());
    Rect place = {0.68f * width, 0, 0.155f * width, height};
    // firstRow moves in steps of 100 from 0, so the subtraction cannot go below zero. With 250
    // values the pages start at 0, 100 and 200; on the last, 300 is not below 250 and SHOW NEXT is
    // absent.
    if (firstRow > 0 && gui.Button(place, "SHOW PREVIOUS", button)) {
        firstRow -= rowsOnPage;
        scrollPosition = {};
    }
    place.x += 0.16f * width;
    if (firstRow + rowsOnPage < values.size() && gui.Button(place, "SHOW NEXT", button)) {
        firstRow += rowsOnPage;
        scrollPosition = {};
    }
}

void XmlDisplayGUI::DrawRows(Gui& gui, float height) const {
    GuiStyle style = TesterLook::Text();
    float width = float(PMUtils::GetPixelWidth(1));
    std::size_t last = std::min(firstRow + rowsOnPage, values.size());
    // Map iterators cannot jump, so this walks from the beginning to the page's first row.
    auto entry = std::next(values.begin(), std::ptrdiff_t(firstRow));
    for (std::size_t i = firstRow; i < last; ++i, ++entry) {
        bool isAddress = FindIgnoringCase(entry->first, "url") != std::string::npos; // these are long
        float ownHeight = isAddress ? 2 * height : height;
        gui.Row([&] {
            Vector2 cell = {keyWidthRatio * width, ownHeight};
            gui.TextField(GuiPlace::Size(cell.x, cell.y), entry->first,
                          PMUtils::Fitted(style, entry->first, cell));
            gui.TextField(GuiPlace::Size(valueWidthRatio * width, ownHeight), entry->second, style);
        });
    }
}

} // namespace PM::Testing
