/*
 * Turns car settings into combined meshes for the body, the glass and the wheels, and hands the
 * same settings to two painters. OnCreated first looks for missing holders, placements and
 * painters, which the other methods count on. UpdateCar and Wear take the settings from different
 * sources, the saved state or a text, and then both run CreateCar and UpdatePaint. A subclass
 * supplies the settings through Settings() and can leave out the interior. The preview methods go
 * straight to a painter.
 */
#include "game/garage/customizing/CarAssembler.h"

#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"
#include "game/garage/customizing/CarMaterialPropertyBlock.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(CarAssembler) {
    c.Base<Component>().FIELD(Body).FIELD(Glass);
    c.FIELD(FL_Wheel).FIELD(FR_Wheel).FIELD(RL_Wheel).FIELD(RR_Wheel);
    c.FIELD(BrakeLights).FIELD(Interior).FIELD(Bumper_Front).FIELD(Bumper_Rear);
    c.FIELD(Skirt_Left).FIELD(Skirt_Right).FIELD(Hood).FIELD(Spoiler).FIELD(Window).FIELD(Lamps);
    c.FIELD(carPainter).FIELD(wheelsPainter);
}

namespace {

// Collects the parts of one mesh.
class MeshesToCombine {
public:
    // A slot without a mesh is skipped, so callers can add optional parts without asking first.
    void Add(const CarMeshData& slot, const Matrix4& matrix = Matrix4::Identity()) {
        if (slot.Mesh) parts.push_back({slot.Mesh, matrix});
    }
    void Add(const CarMeshData& slot, const CarAssembler::Placement& at) {
        at ? Add(slot, Matrix4::Pose(at->LocalPosition(), at->LocalRotation(), at->LocalScale())) : Add(slot);
    }
    // Without any part they keep what they have.
    void GiveTo(std::initializer_list<CarAssembler::Holder> holders) const {
        if (parts.empty()) return;
        // All holders get the same mesh object, so the four wheels need only one combining.
        Ref<Mesh> whole = Mesh::Combine(parts);
        for (const CarAssembler::Holder& holder : holders) {
            if (holder) holder->SetMesh(whole);
        }
    }

private:
    std::vector<Mesh::Part> parts;
};

// Takes or adds the painter on the car object, then lists in it each renderer below that shares
// the sample's material. Renderers already listed are not added twice, so a painter set up
// beforehand keeps its list. Without a sample or its renderer the painter comes back unchanged.
template <class Painter>
Handle<Painter> PainterOfAllLike(SceneObject& car, const CarAssembler::Holder& sample) {
    Handle<Painter> painter = car.GetOrAdd<Painter>();
    Handle<MeshRenderer> first = sample ? sample->Get<MeshRenderer>() : nullptr;
    if (!first) return painter;
    for (const Handle<Renderer>& renderer : car.GetAllBelow<Renderer>(true)) {
        bool isListed = std::ranges::count(painter->meshRenderers, renderer) > 0;
        if (!isListed && renderer->SharedMaterial() == first->SharedMaterial())
            painter->meshRenderers.push_back(renderer);
    }
    return painter;
}

} // namespace

void CarAssembler::OnCreated() {
    auto find = [this]<class T>(Handle<T>& part, std::string_view name) {
        // A part already assigned skips the search, and a name that is not found leaves the part
        // empty.
        if (Handle<SceneObject> found = part ? nullptr : Object().FindBelow(name)) part = found->Get<T>();
    };
    find(Body, "Body");
    find(Glass, "Glass");
    find(FL_Wheel, "FL_Wheel");
    find(FR_Wheel, "FR_Wheel");
    find(RL_Wheel, "RL_Wheel");
    find(RR_Wheel, "RR_Wheel");
    find(BrakeLights, "BrakeLights");
    find(Interior, "Interior");
    find(Bumper_Front, "Bumper_Front");
    find(Bumper_Rear, "Bumper_Rear");
    find(Skirt_Left, "Skirt_Left");
    find(Skirt_Right, "Skirt_Right");
    find(Hood, "Hood");
    find(Spoiler, "Spoiler");
    find(Window, "Window");
    find(Lamps, "Lamps");
    // Has to come after the searches, as Body and FL_Wheel are the samples whose materials are
    // matched.
    if (!carPainter) carPainter = PainterOfAllLike<CarMaterialPropertyBlock>(Object(), Body);
    if (!wheelsPainter) wheelsPainter = PainterOfAllLike<WheelMaterialPropertyBlock>(Object(), FL_Wheel);
}

void CarAssembler::UpdateCar() {
    Settings().Load();
    CreateCar();
    UpdatePaint();
}

bool CarAssembler::Wear(std::string_view look) {
    // A refused text ends here, before any mesh is built or paint applied.
    if (!Settings().FromString(look)) {
        Nembrio::Log::WarningFormat("The car '{0}' was given a look that it cannot wear.", Settings().carID);
        return false;
    }
    CreateCar();
    UpdatePaint();
    return true;
}

void CarAssembler::CreateCar() {
    // A missing body or glass is logged and does not stop the rest; missing wheels are passed over
    // in GiveTo.
    Body ? BuildBody() : Nembrio::Log::Error("Body placement not assigned");
    Glass ? BuildGlass() : Nembrio::Log::Error("Glass placement not assigned");
    BuildWheels();
}

void CarAssembler::BuildBody() {
    const CarSettings& car = Settings();
    MeshesToCombine parts;
    parts.Add(car.Body);
    parts.Add(car.BrakeLights, BrakeLights);
    if (HasInterior()) parts.Add(car.Interior, Interior);
    parts.Add(car.FrontBumper, Bumper_Front);
    parts.Add(car.RearBumper, Bumper_Rear);
    // Adds one exhaust for each attachment of the rear bumper: two attachments give two exhausts,
    // none gives none.
    for (const Attachment& at : car.RearBumper.Attachments)
        parts.Add(car.Exhaust, Matrix4::Pose(at.Position, Quaternion::Euler(at.Rotation), at.Scale));
    // One skirt mesh serves both sides, so the placements alone tell left from right.
    parts.Add(car.Skirt, Skirt_Left);
    parts.Add(car.Skirt, Skirt_Right);
    parts.Add(car.Hood, Hood);
    parts.Add(car.Spoiler, Spoiler);
    parts.GiveTo({Body});
}

void CarAssembler::BuildGlass() {
    MeshesToCombine parts;
    parts.Add(Settings().Window, Window);
    parts.Add(Settings().Lamps, Lamps);
    parts.GiveTo({Glass});
}

void CarAssembler::BuildWheels() {
    const CarSettings& car = Settings();
    Matrix4 scale = Matrix4::Scale(car.wheelScale);
    MeshesToCombine parts;
    for (const CarMeshData* slot : {&car.Brake, &car.Rim, &car.Tire}) parts.Add(*slot, scale);
    // Open wheels get the brake and rim a second time, mirrored in x: a point at 0.2 goes to -0.2
    // and is then scaled. The tire is added once.
    if (car.hasOpenWheels) {
        Matrix4 otherSide = scale * Matrix4::Scale({-1, 1, 1});
        parts.Add(car.Brake, otherSide);
        parts.Add(car.Rim, otherSide);
    }
    parts.GiveTo({FL_Wheel, FR_Wheel, RL_Wheel, RR_Wheel});
}

void CarAssembler::UpdatePaint() {
    for (const Handle<SetMaterialPropertyBlock>& painter : {carPainter, wheelsPainter}) {
        painter->SetProfile(Settings());
        painter->ApplyPropertyBlock();
    }
    // Raised after both painters have applied their blocks, so listeners run when the new paint is
    // in place.
    PaintUpdated.Raise(Settings());
}

// The colour goes to the painter alone: Settings() keeps its own, and PaintUpdated is not raised.
void CarAssembler::SetBodyColorPreview(const Color& color) {
    carPainter->SetColor(color);
    carPainter->ApplyPropertyBlock();
}

void CarAssembler::SetRimsColorPreview(const Color& color) {
    wheelsPainter->SetColor(color);
    wheelsPainter->ApplyPropertyBlock();
}

void CarAssembler::SetDecalPreview(Ref<Texture> texture) {
    carPainter->SetDecal(std::move(texture));
    carPainter->ApplyPropertyBlock();
}

} // namespace Lotmark::Customization
