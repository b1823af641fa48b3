#include "pluginmanager/toolkit/AnimMaster.h"

namespace PM {

using namespace engine;

int AnimMaster::ChangeAlphaTo(Target, float, float, float) {
    return 0;
}

int AnimMaster::ChangeAlphaTo(Target, float, float) {
    return 0;
}

int AnimMaster::ChangeCameraOrthographicSize(Handle<Camera>, float, float, float) {
    return 0;
}

int AnimMaster::ChangeCameraOrthographicSize(Handle<Camera>, float, float) {
    return 0;
}

int AnimMaster::ScaleFromTo(Target, Vector3, Vector3, float) {
    return 0;
}

int AnimMaster::ScaleTo(Target, Vector3, float) {
    return 0;
}

int AnimMaster::MoveFromTo(Target, Vector3, Vector3, float) {
    return 0;
}

int AnimMaster::MoveTo(Target, Vector3, float) {
    return 0;
}

int AnimMaster::MoveTo(Target, Vector3, float, float, bool) {
    return 0;
}

int AnimMaster::MoveLocalFromTo(Target, Vector3, Vector3, float) {
    return 0;
}

int AnimMaster::MoveLocalTo(Target, Vector3, float) {
    return 0;
}

int AnimMaster::CurveMove(Target, Vector3, Vector3, float, float, Vector3) {
    return 0;
}

int AnimMaster::CurveMove(Target, Vector3, float, float, Vector3) {
    return 0;
}

int AnimMaster::CurveLocalMove(Target, Vector3, Vector3, float, float, Vector3) {
    return 0;
}

int AnimMaster::CurveLocalMove(Target, Vector3, float, float, Vector3) {
    return 0;
}

int AnimMaster::Rotate(Target, Quaternion, Quaternion, float) {
    return 0;
}

int AnimMaster::Rotate(Target, Quaternion, float) {
    return 0;
}

int AnimMaster::RotateTowardsToPoint(Target, Vector3, Vector3, float, float) {
    return 0;
}

void AnimMaster::StopRoutine(int) {}

bool AnimMaster::RoutineStillAlive(int) {
    return false;
}

} // namespace PM
