// The goals that watch a value. Only the configuration names them.

#include "engine/base/Maths.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/progression/tutorials/BaseTutorialGoal.h"

namespace Tutorials {

using namespace engine;

// Waits until a temporary property has a value.
template <class T>
class PropertyGoal : public BaseTutorialGoal {
public:
    std::string propertyName;
    // Without a configured value this is false, 0 or an empty string, depending on the type.
    T target{};
    bool resetAfterSuccess = true; // before the next step reads it

protected:
    bool IsReached() const override {
        // Floats are compared with a tolerance, since a computed value may miss the target by a
        // rounding error.
        if constexpr (std::is_same_v<T, float>)
            return Approximately(Property()->Value(), target);
        else
            return Property()->Value() == target;
    }
    void StartTrackingGoal() override {
        // The event's arguments are ignored and the property is read again, so the check at the
        // start and the later ones share one comparison. A change to some other value leaves the
        // goal listening.
        FinishOn(Property()->ValueChanged, [this](const auto&...) { return IsReached(); });
    }
    void BeforeFinish() override {
        // With a target of 3 the property goes back to 0, so a later step that waits for 3 is not
        // reached at once. Listening has ended by now, so this change cannot end the step again.
        if (resetAfterSuccess) Property()->SetValue(T{});
    }

private:
    Ref<Nembrio::SmartProperty<T>> Property() const {
        return Core::Data()->GetTemporaryProperty<T>(propertyName);
    }
};

class TutorialGoalTrackPropertyBool final : public PropertyGoal<bool> {
    DESCRIBED(TutorialGoalTrackPropertyBool)
};
DESCRIBE(TutorialGoalTrackPropertyBool) {
    // PropertyGoal is not described itself, so its fields are listed here and in the three classes
    // below.
    c.Base<BaseTutorialGoal>().FIELD(propertyName).FIELD(resetAfterSuccess);
    // The configuration knows target by a name that depends on the type, so this text must match
    // it.
    c.Field("targetBoolValue", &TutorialGoalTrackPropertyBool::target);
}

class TutorialGoalTrackPropertyInt final : public PropertyGoal<int> {
    DESCRIBED(TutorialGoalTrackPropertyInt)
};
DESCRIBE(TutorialGoalTrackPropertyInt) {
    c.Base<BaseTutorialGoal>().FIELD(propertyName).FIELD(resetAfterSuccess);
    c.Field("targetIntValue", &TutorialGoalTrackPropertyInt::target);
}

class TutorialGoalTrackPropertyFloat final : public PropertyGoal<float> {
    DESCRIBED(TutorialGoalTrackPropertyFloat)
};
// Of the four, this is the one whose comparison goes through Approximately.
DESCRIBE(TutorialGoalTrackPropertyFloat) {
    c.Base<BaseTutorialGoal>().FIELD(propertyName).FIELD(resetAfterSuccess);
    c.Field("targetFloatValue", &TutorialGoalTrackPropertyFloat::target);
}

class TutorialGoalTrackPropertyString final : public PropertyGoal<std::string> {
    DESCRIBED(TutorialGoalTrackPropertyString)
};
DESCRIBE(TutorialGoalTrackPropertyString) {
    c.Base<BaseTutorialGoal>().FIELD(propertyName).FIELD(resetAfterSuccess);
    c.Field("targetStringValue", &TutorialGoalTrackPropertyString::target);
}

} // namespace Tutorials
