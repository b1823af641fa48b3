#include "game/common/util/Util.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/render/MeshRenderer.h"

namespace Lotmark {

using namespace engine;

std::string Util::FormatTime(float seconds, bool showHours, bool showCentiseconds) {
    // Rounded before it is divided, or 59.7 would read 00:60.
    const int ticksPerSecond = showCentiseconds ? 100 : 1;
    const int ticksPerMinute = 60 * ticksPerSecond;
    std::int64_t ticks = ToLong(std::round(double(seconds) * ticksPerSecond));
    std::int64_t minutes = std::max<std::int64_t>(ticks / ticksPerMinute, 0);
    double rest = double(ticks - minutes * ticksPerMinute) / ticksPerSecond;

    std::string text =
        showHours ? Format("{0}:{1:00}:", minutes / 60, minutes % 60) : Format("{0:00}:", minutes);
    return text + Format(Culture::Device(), showCentiseconds ? "{0:00.00}" : "{0:00}", rest);
}

SceneObject& Util::RootOf(SceneObject& object) {
    return object.Parent() ? RootOf(*object.Parent()) : object;
}

engine::Box Util::CalculateObjectBounds(engine::SceneObject& object) {
    using namespace engine;
    Vector3 origin = object.Transform().Position();
    Matrix4 unturn = Matrix4::Translate(origin) * Matrix4::Rotate(object.Transform().Rotation().Inverse()) *
                     Matrix4::Translate(-origin);
    Box all;
    for (const Handle<MeshRenderer>& renderer : object.GetAllBelow<MeshRenderer>()) {
        Box bounds = renderer->LocalBounds().Transformed(unturn * renderer->Transform().World());
        if (all == Box())
            all = bounds;
        else
            all.Encapsulate(bounds);
    }
    return all;
}

} // namespace Lotmark
