// One cell on the board.
#pragma once

#include "engine/Enumerations.h"
#include "engine/Point.h"

#include <any>
#include <span>
#include <string>

namespace Quarrow::Vexa::Engine {

class Monomino {
public:
    Monomino(Point2Int point, TetrominoLetter letter) : point(point), previousPoint(point), letter(letter) {}

    std::any monominoObject; // the cell's view object: set and read by the views alone

    // These mark what the views have not been told yet. They are cleared when the cells are collected.
    bool movedMark = false;
    bool constructedMark = false; // created as a penalty cell
    bool destructedMark = false;  // removed with a full row

    Point2Int Point() const { return point; }
    void SetPoint(Point2Int value) { point = value; }
    Point2Int PreviousPoint() const { return previousPoint; }
    TetrominoLetter Letter() const { return letter; }

    void MoveToPoint(Point2Int target) {
        previousPoint = point;
        point = target;
        if (point != previousPoint)
            movedMark = true;
    }

private:
    Point2Int point;
    Point2Int previousPoint;
    TetrominoLetter letter;
};

inline std::string ToString(const Monomino& monomino) {
    return NameOf(monomino.Letter()) + ":" + ToString(monomino.Point());
}

/// Cells as events hand them over: valid during the call only.
using Monominos = std::span<Monomino* const>;

} // namespace Quarrow::Vexa::Engine
