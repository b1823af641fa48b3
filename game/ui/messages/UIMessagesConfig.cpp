/*
 * Lists the fields of the message settings and finds styles, rect groups and predefined messages
 * by key. The three lookups share EntryOrDefault, so they return an entry whatever the key.
 * Results are copies, independent of later changes to the config.
 */
#include "game/ui/messages/UIMessagesConfig.h"

#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MessageStyle) {
    c.FIELD(key).FIELD(styleTemplatePath).FIELD(messageElementPool);
}
DESCRIBE(PredefinedMessage) {
    c.FIELD(key).FIELD(style).FIELD(rectGroup);
}
DESCRIBE(UIMessagesConfig) {
    c.Base<ResourcePathConfig>().FIELD(messageWindowTemplate);
    c.FIELD(defaultStyle).FIELD(styles).FIELD(defaultRectGroup).FIELD(rectGroups);
    c.FIELD(defaultPredefinedMessage).FIELD(predefinedMessages);
}

namespace {

template <class T>
std::optional<T> EntryOfKey(const std::vector<T>& entries, std::string_view key) {
    // If two keys differ only in case, the earlier entry wins.
    auto found =
        std::ranges::find_if(entries, [&](const T& entry) { return EqualsIgnoringCase(entry.key, key); });
    return found == entries.end() ? std::nullopt : std::optional(*found);
}

template <class T>
T EntryOrDefault(const std::vector<T>& entries, std::string_view key, std::string_view defaultKey) {
    std::optional<T> entry = EntryOfKey(entries, key);
    // Tries the key, then the default key, then a plain T(). For a style, that last resort has the
    // key "Default", no template path and a pool size of 1.
    return entry ? *entry : EntryOfKey(entries, defaultKey).value_or(T());
}

} // namespace

MessageStyle UIMessagesConfig::TryGetStyle(std::string_view styleKey) const {
    return EntryOrDefault(styles, styleKey, defaultStyle);
}

RectGroup UIMessagesConfig::TryGetRectGroup(std::string_view name) const {
    return EntryOrDefault(rectGroups, name, defaultRectGroup);
}

PredefinedMessage UIMessagesConfig::TryGetPredefinedMessage(std::string_view predefineMessageKey) const {
    // Looked up separately for the log, because EntryOrDefault does not tell whether it fell back.
    if (!EntryOfKey(predefinedMessages, predefineMessageKey))
        Nembrio::Log::Error("Predefined message not found, using default instead. Check MessageConfig");
    return EntryOrDefault(predefinedMessages, predefineMessageKey, defaultPredefinedMessage);
}

} // namespace Lotmark
