/*
 * Launch copies an icon and starts a routine that moves and resizes the copy towards its goal,
 * while the list of flying copies lets Clear destroy those still under way.
 */
#include "game/ui/motion/IconFlights.h"

#include "engine/scene/Template.h"
#include "engine/ui/Image.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(IconFlights) {
    c.Base<Component>().FIELD(icon).FIELD(heightAtStart).FIELD(heightAtEnd);
}

void IconFlights::Launch(const Image& from, Vector2 goal) {
    Handle<Image> copy = icon->Create(&Object())->Get<Image>();
    copy->SetSprite(from.GetSprite());
    copy->SetColor(from.Color());
    copy->Rect().SetAnchoredPosition(from.Rect().AreaIn(Transform()).Centre());
    flying.push_back(copy);
    Start(Fly(copy, goal));
}

void IconFlights::Clear() {
    // The list is emptied before the copies are destroyed; their routines then see an empty handle
    // and stop.
    for (const Handle<Image>& copy : std::exchange(flying, {})) {
        if (copy) copy->Object().Destroy();
    }
}

Routine IconFlights::Fly(Handle<Image> copy, Vector2 goal) {
    const Vector2 start = copy->Rect().AnchoredPosition();
    for (float passed = 0; copy && passed < seconds; passed += FrameTime()) {
        // Eases in and out: halfway, at 0.275 seconds, the way is 0.5 and the default height is
        // 83.
        const float way = SmoothStep(0, 1, passed / seconds);
        copy->Rect().SetAnchoredPosition(Lerp(start, goal, way));
        copy->Rect().SetSize(Vector2::One() * Lerp(heightAtStart, heightAtEnd, way));
        co_await NextFrame();
    }
    if (copy) copy->Object().Destroy();
    std::erase_if(flying, [](const Handle<Image>& each) { return !each; });
}

} // namespace Lotmark
