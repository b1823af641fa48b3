#include "engine/render/Picture.h"

#include "engine/base/Clock.h"
#include "engine/render/Curtain.h"
#include "engine/render/EnabledList.h"
#include "engine/render/GraphicsCard.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/render/drawing/CanvasDrawing.h"
#include "engine/render/drawing/DebugLines.h"
#include "engine/render/drawing/GpuMeshes.h"
#include "engine/render/drawing/GpuTextures.h"
#include "engine/render/drawing/Painter.h"
#include "engine/render/drawing/SceneDrawing.h"
#include "engine/render/drawing/UploadBudget.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

std::function<void()> lastStep;

// Where the finished picture comes together: the window, or a texture that is stretched over it.
DrawTarget finished;

[[maybe_unused]] const bool isPartOfTheFrame = [] {
    Frame::Add(
        Frame::Input, -1000,
        [] {
            Screen::FollowWindow();
            RenderWorld::TellVisibility();
        },
        true);
    Frame::Add(Frame::Animation, 100, SceneDrawing::AdvanceParticles);
    Frame::Add(Frame::Drawing, 0, Picture::Draw, true);
    Frame::Add(Frame::End, 1000, Picture::Show, true);
    return true;
}();

// Makes the texture anew when its size or samples are others.
RenderTexture& Fitting(Ref<RenderTexture>& texture, int width, int height, int samples) {
    bool fits =
        texture && texture->Width() == width && texture->Height() == height && texture->samples == samples;
    if (!fits) texture = Make<RenderTexture>(width, height, samples);
    return *texture;
}

void Copy(RenderTexture& from, const DrawTarget& to) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GpuTextures::Target(from).resolved);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.frameBuffer);
    glBlitFramebuffer(0, 0, from.Width(), from.Height(), 0, 0, to.width, to.height, GL_COLOR_BUFFER_BIT,
                      GL_LINEAR);
}

// Where the processor draws and stays below 30 frames a second, the world gets fewer pixels from then on.
void SpareSlowProcessor() {
    constexpr float slowest = 0.036f; // seconds; a cap of 30 frames is not slow
    constexpr int most = 60;          // more slow frames than others
    static int slow = 0;
    float scale = Quality::Current().processorScale;
    bool canHelp = GraphicsCard::Get().isProcessor && scale < Screen::WorldScale() && !Curtain::IsClosed();
    slow = !canHelp ? 0 : std::max(slow + (Clock::UnscaledFrameTime() > slowest ? 1 : -1), 0);
    if (slow > most) Screen::SetWorldScale(scale);
}

} // namespace

void SetLastStep(std::function<void()> draw) {
    lastStep = std::move(draw);
}

void Picture::Draw() {
    if (isMinimized && application.IsPaused()) return;
    SpareSlowProcessor();
    DrawFrame(Screen::IsOpen() && !isUnattended && !isMinimized);
}

void Picture::DrawFrame(bool intoWindow) {
    Painter::calls = Painter::triangles = 0;
    UploadBudget::BeginFrame();
    if (!intoWindow) {
        DrawCameras(false);
        RenderWorld::EndPictures();
        return;
    }
    auto [windowWidth, windowHeight] = Screen::WindowSize();
    finished = {0, Screen::Width(), Screen::Height(), 1};
    bool isStretched = windowWidth != finished.width || windowHeight != finished.height;
    if (isStretched) {
        RenderTexture& whole = Fitting(stretched, finished.width, finished.height, 1);
        finished.frameBuffer = GpuTextures::Target(whole).frameBuffer;
    } else {
        stretched = nullptr;
    }
    glBindFramebuffer(GL_FRAMEBUFFER, finished.frameBuffer);
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);

    DrawCameras(true);
    FinishWorld();
    glBindFramebuffer(GL_FRAMEBUFFER, finished.frameBuffer);
    glViewport(0, 0, finished.width, finished.height);
    CanvasDrawing::DrawOverlays(finished.width, finished.height);
    if (lastStep) lastStep();
    if (isStretched) Copy(*stretched, {0, windowWidth, windowHeight, 1});
    RenderWorld::EndPictures();
    isShown = false;
    Free();
}

void Picture::DrawCameras(bool intoWindow) {
    static std::vector<Handle<Camera>> cameras;
    std::span<Camera* const> enabled = EnabledList<Camera>::All();
    cameras.assign(enabled.begin(), enabled.end());
    // Few, and nearly in order: this keeps equal ones as they were and allocates nothing.
    for (std::size_t i = 1; i < cameras.size(); i++) {
        for (std::size_t k = i; k > 0 && Camera::DrawnBefore(*cameras[k], *cameras[k - 1]); k--)
            std::swap(cameras[k], cameras[k - 1]);
    }
    for (const Handle<Camera>& camera : cameras) {
        if (!camera || !camera->IsActive()) continue; // a handler of an earlier one may have ended it
        if (!intoWindow) {
            SceneDrawing::Draw(*camera, {});
        } else if (Ref<RenderTexture> texture = camera->target) {
            const GpuTarget& target = GpuTextures::Target(*texture);
            SceneDrawing::Draw(*camera,
                               {target.frameBuffer, texture->Width(), texture->Height(), texture->samples});
            GpuTextures::Resolve(*texture);
        } else {
            DrawWorld(*camera);
        }
    }
}

// Cameras that begin a new picture show the world; those that go on with it, mostly the user interface, draw
// into the finished picture, at full sharpness.
void Picture::DrawWorld(Camera& camera) {
    const QualityLevel& quality = Quality::Current();
    bool beginsAnew = camera.clearMode == ClearMode::Sky || camera.clearMode == ClearMode::Color;
    // The first picture of a new view is drawn even so: the wait for its meshes and shaders stays hidden.
    if (beginsAnew && Curtain::IsClosed() && !UploadBudget::IsLifted()) return SceneDrawing::Draw(camera, {});
    bool goesOn = camera.clearMode == ClearMode::Nothing && hasWorld;
    bool needsWork = quality.smoothFilter || quality.samples > 1 || Screen::WorldScale() != 1;
    if ((beginsAnew && needsWork) || goesOn) {
        RenderTexture& texture = Fitting(world, std::max(camera.ScaledPixelWidth(), 1),
                                         std::max(camera.ScaledPixelHeight(), 1), quality.samples);
        const GpuTarget& target = GpuTextures::Target(texture);
        SceneDrawing::Draw(camera, {target.frameBuffer, texture.Width(), texture.Height(), texture.samples});
        hasWorld = true;
        return;
    }
    FinishWorld();
    SceneDrawing::Draw(camera, finished);
}

void Picture::FinishWorld() {
    if (!hasWorld) return;
    hasWorld = false;
    GpuTextures::Resolve(*world);
    if (!Quality::Current().smoothFilter) {
        Copy(*world, finished);
        return;
    }
    static const Ref<Shader> smooth = Shader::Find("smooth");
    Look look;
    look.shader = smooth;
    look.textures[0] = world;
    glBindFramebuffer(GL_FRAMEBUFFER, finished.frameBuffer);
    glViewport(0, 0, finished.width, finished.height);
    Painter::Begin(true, false);
    Painter::DrawOverAll(look);
}

void Picture::Free() {
    DebugLines::EndFrame();
    GpuMeshes::FreeUnused();
    GpuTextures::FreeUnused();
    CanvasDrawing::FreeUnused();
}

void Picture::Show() {
    if (!Screen::IsOpen() || isShown) return;
    isShown = true;
    Screen::Show();
}

void Picture::Prepare(Texture& texture) {
    if (Screen::IsOpen()) GpuTextures::Prepare(texture, true);
}

Ref<Texture> Picture::Capture() {
    // Drawn again: what went to the display can't be read back, and may have lacked what was new.
    UploadBudget::LiftOnce();
    float usualScale = Screen::WorldScale();
    Screen::SetWorldScale(1); // one that is kept has all its pixels
    DrawFrame(Screen::IsOpen());
    Screen::SetWorldScale(usualScale);
    if (stretched) return stretched->Read();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    auto [width, height] = Screen::WindowSize();
    return GpuTextures::ReadFrameBuffer(width, height);
}

} // namespace engine
