/*
 * Extends the info label with a points text and an optional symbol, and that in turn with an icon
 * and a background colour chosen by the size of the points. Each ApplyMessage calls its base
 * first, so the texts are in place before the icon is chosen.
 */
#include "game/ui/messages/MessagePointsLabel.h"

#include "engine/base/Number.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MessagePointsLabel) {
    c.Base<MessageInfoLabel>().FIELD(points).FIELD(symbol);
}
DESCRIBE(PointsIconData) {
    c.FIELD(icon).FIELD(pointsThreshold).FIELD(backgroundColor);
}
DESCRIBE(MessagePointsIcon) {
    c.Base<MessagePointsLabel>().FIELD(background).FIELD(pointsIconDatas);
}

std::string MessagePointsLabel::PointsOf(const Ref<MessageBase>& message) {
    Ref<MessagePoints> scored = As<MessagePoints>(message);
    return scored ? scored->points : "";
}

void MessagePointsLabel::ApplyMessage(const Ref<MessageBase>& message) {
    MessageInfoLabel::ApplyMessage(message);
    if (!points) points = GetBelow<Nembrio::UI::Label>(true);
    points->SetTextDirectly(PointsOf(message));
    if (!symbol) return;
    Ref<MessagePoints> scored = As<MessagePoints>(message);
    symbol->SetSprite(scored ? scored->symbol : nullptr);
    // Hidden when the message brings no sprite, and activated again for the next one that does.
    symbol->Object().SetActive(scored && scored->symbol);
}

void MessagePointsLabel::HandleAnimationFinished(const Ref<MessageBase>& message) {
    Nembrio::Log::InfoFormat("added {0} points", PointsOf(message));
}

void MessagePointsIcon::ApplyMessage(const Ref<MessageBase>& message) {
    MessagePointsLabel::ApplyMessage(message);
    ShowProperIcon(PointsOf(message));
}

void MessagePointsIcon::ShowProperIcon(std::string_view pointsString) {
    std::optional<int> number = ParseInt(pointsString);
    if (!Icon() || !number) return;
    // The first threshold reached wins, hence the descending order: with 100, 50 and 0, the points
    // "-70" pick the step of 50. Widening before std::abs keeps the lowest int from overflowing.
    // If no step is reached, the icon and the colour stay as they were.
    auto reached = std::ranges::find_if(pointsIconDatas, [&](const PointsIconData& step) {
        return step.pointsThreshold <= std::abs(std::int64_t(*number));
    });
    if (reached == pointsIconDatas.end()) return;
    Icon()->SetSprite(reached->icon);
    if (background) background->SetColor(reached->backgroundColor);
}

} // namespace Lotmark
