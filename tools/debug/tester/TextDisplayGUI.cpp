/*
 * Shows a long text under a heading with its title and address, and offers to copy it or open its
 * source elsewhere. Show keeps the whole text for the clipboard and cuts a second copy into pieces
 * for drawing. OnGui draws those pieces one below the other in a scroll view, with the buttons at
 * its right.
 */
#include "tools/debug/tester/TextDisplayGUI.h"

#include "engine/base/Number.h"
#include "engine/base/PercentEncoding.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"
#include "tools/debug/tester/TesterLook.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(TextDisplayGUI) {
    c.Base<Component, GuiHook>();
}

namespace {

constexpr std::size_t lettersInPiece = 8192;

} // namespace

void TextDisplayGUI::OnCreated() {
    guiDepth = 1;
    showsGui = false;
}

void TextDisplayGUI::Show(const std::string& title, const std::string& url, const std::string& text) {
    PMLogger::Info(*this,
                   [&] { return "Show: " + title + ". Text length: " + engine::ToText(int(text.size())); });
    headerValue = title + ": " + url;
    sourceUrl = url;
    fullText = text;
    textToDisplay.clear();
    // Cuts between letters, so no character is split: 20000 plain letters become pieces of 8192,
    // 8192 and 3616. The test for an empty list makes the loop run once for an empty text, which
    // gives one empty piece.
    for (std::string_view rest = fullText; textToDisplay.empty() || !rest.empty();) {
        std::size_t end = EndOfLetters(rest, lettersInPiece);
        textToDisplay.emplace_back(rest.substr(0, end));
        rest.remove_prefix(end);
    }
    scrollPosition = {};
    showsGui = true;
}

void TextDisplayGUI::OnGui(Gui& gui) {
    Rect area = PMUtils::MakeRect(0, TesterLook::stripHeightRatio, 1, 0.7f);
    float width = float(PMUtils::GetPixelWidth(0.85f));
    float headerHeight = float(PMUtils::GetPixelHeight(0.05f));
    GuiStyle style = TesterLook::Text();
    gui.Box(area, "", TesterLook::Background());
    TesterLook::WideScrollbars wide(0.06f);
    gui.Area(area, [&] {
        gui.Label(Rect{0, 0, width, headerHeight}, headerValue, style);
        Rect view = {0, headerHeight, width, area.height - headerHeight};
        scrollPosition = gui.Scroll(view, scrollPosition, [&] {
            for (const std::string& piece : textToDisplay) gui.TextArea({}, piece, style);
        });
        DrawButtons(gui);
    });
}

void TextDisplayGUI::DrawButtons(Gui& gui) {
    GuiStyle style = TesterLook::Button();
    if (gui.Button(PMUtils::MakeRect(0.85f, 0, 0.15f, 0.1f, true), "Copy config", style)) {
        PluginManager::CopyToClipboard(fullText);
        PMLogger::Info("Cross Promo Config copied to clipboard");
    }
    std::string editor = PluginManager::GetLocalParameter("PM_JSON_EDITOR_URL");
    // Without an editor address among the local parameters there is no second button.
    if (editor.empty()) return;
    // The source is encoded so that a "?" or "&" in it stays part of the one url parameter.
    if (gui.Button(PMUtils::MakeRect(0.85f, 0.1f, 0.15f, 0.1f, true), "Open in Json Editor", style))
        Device::Get<Apps>().OpenAddress(editor + "?url=" + PercentEncode(sourceUrl));
}

} // namespace PM::Testing
