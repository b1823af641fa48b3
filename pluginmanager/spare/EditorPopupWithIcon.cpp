#include "pluginmanager/spare/EditorPopupWithIcon.h"

#include "engine/base/Log.h"
#include "engine/net/Web.h"
#include "engine/render/PictureFile.h"
#include "engine/scene/SceneObject.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/platform/EditorDialog.h"

namespace PM {

using namespace engine;

DESCRIBE(EditorPopupWithIcon) {
    c.Base<Component, GuiHook>();
}

namespace {

std::string IconAddress(std::string_view answer) {
    constexpr std::string_view key = "\"artworkUrl60\":\"";
    std::size_t found = answer.find(key);
    if (found == std::string_view::npos) return "";
    std::string_view address = answer.substr(found + key.size());
    std::size_t end = address.find('"');
    return end == std::string_view::npos ? "" : std::string(address.substr(0, end));
}

} // namespace

void EditorPopupWithIcon::Initialize(Handle<SceneObject> parent, const Texts& apps) {
    if (parent) Object().SetParent(parent, false);
    iconsUrl.Clear();
    Start(LookUp(apps));
}

Routine EditorPopupWithIcon::LookUp(Texts apps) {
    const std::string service = PluginManager::GetLocalParameter("PM_APP_LOOKUP_URL") +
                                "/WebObjects/MZStoreServices.woa/wa/wsLookup?id=";
    for (std::size_t i = 0; i < apps.size(); ++i) {
        const std::string& app = apps[i];
        PMLogger::Info([&] { return "next appId=" + app + " with i=" + std::to_string(i); });
        PMLogger::Info([&] { return "XY Download app info=" + app; });
        Answer<HttpAnswer> asking = Web::Get(service + app);
        HttpAnswer answer = co_await asking;
        if (!answer.Ok()) LogWarning("WARNING problem with connections to get info about app " + app);
        iconsUrl.Add(app, answer.Ok() ? IconAddress(AsText(answer.body)) : "");
    }
}

void EditorPopupWithIcon::ShowPopup(const std::string& appId, const std::string& newTitle,
                                    const std::string& newMessage, const Texts& newButtons) {
    title = newTitle;
    message = newMessage;
    buttons = newButtons;
    icon = nullptr;
    popupActive = isNew = true;
    ++popups;
    std::string address = ValueOf(iconsUrl, appId);
    if (!address.empty()) Start(LoadIcon(address, popups));
}

Routine EditorPopupWithIcon::LoadIcon(std::string address, int popup) {
    Answer<HttpAnswer> download = Web::Get(address);
    HttpAnswer answer = co_await download;
    if (!answer.Ok()) co_return;
    Ref<Texture> picture = ReadPictureNow(answer.body);
    if (popupActive && popup == popups) icon = picture;
}

void EditorPopupWithIcon::OnGui(Gui& gui) {
    if (!popupActive || std::exchange(isNew, false)) return;
    EditorDialog::Box(gui, 0.05f, 0.75f, title, message);
    if (icon) gui.Picture(PMUtils::MakeRect(0.3f, 0.06f, 0.4f, 0.18f), icon);
    std::optional<std::size_t> pressed = EditorDialog::Buttons(gui, buttons);
    if (!pressed) return;
    popupActive = false;
    icon = nullptr;
    ClickButtonEvent.Raise(std::string(buttons[*pressed]));
}

} // namespace PM
