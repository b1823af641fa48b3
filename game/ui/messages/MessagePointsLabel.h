#pragma once

#include "game/ui/messages/MessageInfoLabel.h"

namespace Lotmark {

// Draws a MessagePoints.
class MessagePointsLabel : public MessageInfoLabel {
    DESCRIBED(MessagePointsLabel)

public:
    engine::Handle<Nembrio::UI::Label> points;
    engine::Handle<engine::Image> symbol; // may be none

protected:
    static std::string PointsOf(const engine::Ref<MessageBase>& message); // empty for other kinds

    void ApplyMessage(const engine::Ref<MessageBase>& message) override;
    void HandleAnimationFinished(const engine::Ref<MessageBase>& message) override;
};

struct PointsIconData {
    engine::Ref<engine::Sprite> icon;
    int pointsThreshold = 0;
    engine::Color backgroundColor;
};

// Draws a MessagePoints with an icon and a colour by how many the points are, won or lost.
class MessagePointsIcon final : public MessagePointsLabel {
    DESCRIBED(MessagePointsIcon)

public:
    engine::Handle<engine::Image> background;
    std::vector<PointsIconData> pointsIconDatas; // the highest threshold first

    void ShowProperIcon(std::string_view pointsString);

protected:
    void ApplyMessage(const engine::Ref<MessageBase>& message) override;
};

} // namespace Lotmark
