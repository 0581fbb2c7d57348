// Converts between a perspective camera's angle of view and the width and height that it sees at a distance.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/Camera.h"

/// Without a camera, these return 0 or do nothing. Angles are in degrees.
namespace Quarrow::Vexa::CameraExtensions {

float FrustumHeightFromDistance(const Ref<Camera>& camera, float distance);
float FrustumWidthFromDistance(const Ref<Camera>& camera, float distance);
float FrustumDistanceFromHeight(const Ref<Camera>& camera, float height);
float FrustumDistanceFromWidth(const Ref<Camera>& camera, float width);
/// The angle from the left to the right edge of the view.
float HorizontalFieldOfView(const Ref<Camera>& camera);
void SetHorizontalFieldOfView(const Ref<Camera>& camera, float horizontalFieldOfView);

} // namespace Quarrow::Vexa::CameraExtensions
