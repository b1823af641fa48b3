/*
 * Follows a temporary float property and turns it into clock text. A new value passes the
 * threshold in IsTimeChanged, is cached, and is written at once if the label is active or else
 * when it is next enabled.
 */
#include "game/ui/labels/FormatedTimeLabel.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/util/Util.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(FormatedTimeLabel) {
    c.Base<TextElement>().FIELD(timePropertyKey).FIELD(hours).FIELD(centiseconds);
}

void FormatedTimeLabel::OnCreated() {
    TextElement::OnCreated();
    auto time = Core::Data()->GetTemporaryProperty<float>(timePropertyKey);
    time->ValueChanged.Add(this, &FormatedTimeLabel::FormatTime);
}

void FormatedTimeLabel::OnEnabled() {
    TextElement::OnEnabled();
    // A negative time means that none has been accepted yet.
    if (cachedTime >= 0) ShowCachedTime(); // it may have changed while the label was hidden
}

void FormatedTimeLabel::FormatTime(float time) {
    // The check comes first because it also stores the time, which a hidden label needs for
    // OnEnabled.
    if (IsTimeChanged(time) && IsActive()) ShowCachedTime();
}

void FormatedTimeLabel::ShowCachedTime() {
    SetText(Util::FormatTime(cachedTime, hours, centiseconds));
}

bool FormatedTimeLabel::IsTimeChanged(float time) {
    // It compares with the last accepted time, so small steps add up: in whole seconds after 10,
    // 10.6 is refused and 11.2 accepted.
    if (std::abs(time - cachedTime) <= (centiseconds ? 0.01f : 1)) return false;
    cachedTime = time;
    return true;
}

} // namespace Lotmark
