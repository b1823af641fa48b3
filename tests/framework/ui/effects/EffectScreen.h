/*
 * Builds the scene on which effects are tested, from template text instead of asset files. Item
 * writes one effector, EffectOf wraps effectors and behaviours in an effect, and Element puts that
 * effect on a new object below the canvas. Tests read the outcome from the object's rectangle and
 * its canvas group.
 */
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/ui/effects/Effect.h"
#include "tests/support/CoreTest.h"

namespace Nembrio::Effects {

// A running core and a canvas of 1080 x 1920 units, on which tests put elements with effects.
class EffectScreen : public CoreTest {
protected:
    // The core has to run before the canvas is made from its template.
    EffectScreen() {
        StartCore();
        canvas = FromText(R"(<template><object name="Canvas">
            <RectTransform sizeDelta="1080 1920"/><Canvas mode="World"/></object></template>)");
    }

    // An effector as templates write it.
    static std::string Item(const std::string& kind, const std::string& attributes,
                            const std::vector<std::string>& vectors = {}) {
        std::string xml = "<item instanceTypeClass='Nembrio.Effects.Internal." + kind + "EffectorData' " +
                          attributes + "><vectorValues>";
        for (const std::string& vector : vectors) xml += "<item value='" + vector + "'/>";
        return xml + "</vectorValues></item>";
    }
    // Together with the straight curve of EffectOf the opacity equals the progress: 0.3 at 0.3.
    static std::string Fade() { return Item("Alpha", "floatValues='0 1'"); }

    // An effect of one second without easing.
    static std::string EffectOf(const std::string& attributes, const std::string& effectors,
                                const std::string& behaviours = "<item/>") {
        // The first key leaves out time and value and stands at 0; slopes of 1 on both sides make
        // the curve a straight line to 1.
        return "<Effect " + attributes + "><data><mainEffectCurve><key outTangent='1'/>" +
               "<key time='1' value='1' inTangent='1'/></mainEffectCurve><effectorData>" + effectors +
               "</effectorData><behaviour>" + behaviours + "</behaviour></data></Effect>";
    }

    // An element of 200 x 100 in the middle of its parent.
    engine::Handle<engine::SceneObject> Element(const std::string& inside,
                                                engine::Handle<engine::SceneObject> parent = nullptr) {
        // The canvas group is there for OpacityOf, which expects one on the object. Without a
        // parent the element goes below the canvas, where its rest position is (0, 0).
        std::string start = "<template><object><RectTransform sizeDelta='200 100'/><CanvasGroup/>";
        return engine::Template::FromText(start + inside + "</object></template>")
            ->Create(parent ? parent : canvas);
    }

    static engine::RectTransform& RectOf(engine::Handle<engine::SceneObject> object) {
        return *object->Get<engine::RectTransform>();
    }
    static float OpacityOf(engine::Handle<engine::SceneObject> object) {
        return object->Get<engine::CanvasGroup>()->Opacity();
    }

    engine::Handle<engine::SceneObject> canvas;
};

} // namespace Nembrio::Effects
