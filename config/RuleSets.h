// Turns the configuration's rule sets into the rules that engines are built from.
#pragma once

#include "engine/DravixData.h"
#include "protocol/config.h"

#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace VEXA::Config {

namespace Engine = Quarrow::Vexa::Engine;

/// The rules under an id of dravixDatas. They are exactly what the configuration says, as games are replayed elsewhere
/// from the same records. Throws an exception that names the records and the fault when no game can be played by them.
std::shared_ptr<const Engine::DravixData> CreateDravixData(const Data& config, std::string_view dravixDataId);

// The parts of a rule set. They throw an exception that names the fault, but not the record given to them.
Engine::Point2Int StartPosition(const DravixData&);
Engine::TetrominoData ToGameTetrominoData(const TetrominoData&);
Engine::ScoreData ToGameScoreData(const ScoreData&);
Engine::TrialsData ToTrialsData(const Data& config, const TrialsData&);

/// Read pairs (x, y), and rotation tests of four pairs. A number left over at the end is both x and y of its point.
std::vector<Engine::Point2Int> ConvertToListPoint2Int(std::span<const std::int16_t> values);
std::vector<Engine::SuperRotationPoints> ConvertToListSuperRotationPoints(std::span<const std::int16_t> values);

} // namespace VEXA::Config
