// A film for a video feed, as it is written in assets/films/<name>.xml: the moves of a game, and captions over them.
//
//     <Film title="Spin into the gap" view="-1 -2 12 8" seed="18768" score="1200">
//       <beat say="Leave a gap">.5, left, left, drop</beat>
//       <beat>turn, drop, 2</beat>
//     </Film>
//
// The beats follow each other. Each is a list of moves and of seconds to wait. A move also waits until a piece falls.
// From "sink" to "stay", the piece falls faster. In "play 5", somebody who is good at the game plays for five seconds.
#pragma once

#include "engine/DravixData.h"
#include "engine/DravixEvent.h"
#include "runtime/core/Math.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Quarrow::Runtime {
class FieldList;
}

namespace Quarrow::Films {

/// A move, or else a time in which nothing is done or somebody plays.
struct Action {
    static Action Parse(std::string_view text);

    std::optional<Vexa::Engine::DravixEventType> move;
    float seconds = 0;
    bool plays = false;
};

/// A part of the game with a goal, as in a cup. At its end, as much of the rows as the score falls short rises from
/// below.
struct Gate {
    static void Fields(Runtime::FieldList& f);

    float seconds = 0;
    std::int32_t goal = 0, rows = 0;
};

struct Beat {
    static void Fields(Runtime::FieldList& f);

    /// Takes the place of the caption before. An empty text only removes that.
    std::optional<std::string> say;
    /// Where the camera moves to.
    std::optional<Runtime::Rect> view;
    std::vector<Action> actions;
};

struct Film {
    static void Fields(Runtime::FieldList& f);
    static std::shared_ptr<Film> Load(const std::string& name);

    Vexa::Engine::DravixData Rules() const;

    std::string title;
    /// The name of the feed in which the film comes.
    std::string feed = "home";
    /// The part of the board that is seen at first, in cells. The middle of the lower left cell is the origin.
    Runtime::Rect view;
    /// In pixels. This suits the home screen's card.
    Runtime::Vector2 size{480, 310};

    /// Decides which pieces come. engine-run tells them.
    std::int32_t seed = 0;
    /// The score at the end. A change of the rules could make nonsense of a film, and is noticed by this.
    std::int32_t score = 0;
    /// The cell of a new piece's pivot.
    Runtime::Vector2 startPosition{4, 18};
    /// How long a piece takes to fall by a row.
    float rowSeconds = 1, sinkingRowSeconds = 0.05f;
    /// How long a move takes before the next one.
    float pace = 0.1f;
    /// How long somebody has been playing when the film begins.
    float prologue = 0;
    std::vector<Gate> gates;
    std::vector<Beat> beats;
};

} // namespace Quarrow::Films
