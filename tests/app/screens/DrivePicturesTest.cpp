/*
 * Drives the car by keys alone and writes PNG pictures of what is on the screen. One test takes
 * the camera views in turn, the other a skid, a crash and the pause menu. Frames run rough, and
 * Save turns fine drawing on just for the picture it writes.
 */
#include "engine/physics/RigidBody.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Quality.h"
#include "tests/app/screens/KeyPlayer.h"
#include "tests/support/WindowTest.h"

namespace Lotmark {

namespace {

using namespace engine;

// Saves the views of a drive below build/play/pictures/drive, to be looked at after changes.
class LongDrivePictures : public KeyPlayer<WindowTest> {
protected:
    LongDrivePictures() : KeyPlayer(1280, 720) { DrawFinely(false); }

    // The processor draws, so all frames but the saved ones are rough.
    static void DrawFinely(bool on) {
        Quality::Set(on ? 3 : 0);
        Screen::SetWorldScale(on ? 1 : 0.25f);
    }
    void Save(const std::string& name, int frames = 1) {
        DrawFinely(true);
        // With the default of 1 no frame is run here; the cabin asks for 4, so three fine ones
        // come before its picture.
        RunFrames(frames - 1);
        Path build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        EXPECT_TRUE(WriteBytes(build / "pictures/drive" / (name + ".png"), WritePng(*Picture())));
        DrawFinely(false);
    }
};

TEST_F(LongDrivePictures, OfTheDrive) {
    Begin();
    StartDriving();
    do {
        Hold({}, 1.2);
        Save("view-" + View(), View() == "cabin" ? 4 : 1);
        Press(Key('v'));
    } while (View() != "back");
    Hold({Key::Down}, 1.6);
    Save("view-" + View());
}

TEST_F(LongDrivePictures, OfASkidAndACrash) {
    Begin();
    StartDriving();
    Hold({Key::Up}, 4.5);
    Hold({Key::Left, Key('x')}, 1.1);
    Save("skid");

    Hold({Key('x')}, 1.5);
    Handle<RigidBody> body = Car()->Get<RigidBody>();
    Vector3 crates = scenes.FindObject("Crates")->Transform().Position();
    Car()->Transform().SetPose(crates + Vector3{0.5f, 0.4f, -22}, Quaternion::Identity());
    body->SetVelocity({0, 0, 14});
    body->SetAngularVelocity({});
    // From 22 short of the crates at 14 a second this takes under two seconds; after 40 steps a
    // stuck car ends the loop and fails the check.
    for (int i = 0; i < 40 && Car()->Transform().Position().z < crates.z; ++i) Hold({Key::Up}, 0.1);
    EXPECT_GE(Car()->Transform().Position().z, crates.z);
    Save("crash");
    Press(Key::Escape);
    WaitFor("UIGameplayMenu");
    Save("pause");
}

} // namespace

} // namespace Lotmark
