// A cell whose picture is a short film, for a material with the shader "flipbook". Its "_AnimSpeed" is the speed of the
// film in frames per second.
#pragma once

#include "game/board/MonominoObject.h"

namespace Quarrow::Vexa {

/// All cells share the material, so that they are drawn together. Their films lie below each other on one sheet.
class FlipbookMonominoObject : public ResettableMonominoObject {
public:
    void PoolActivate() override;
    void SetFlipbookSpeed(float rate);

private:
    void OnCreate() override;

    float startSpeed = 0;
    float offset = 0; // a share of the film's length, so that the cells don't move in step
};

} // namespace Quarrow::Vexa
