// Converts the configuration's rule sets into the rules of the engine.
#pragma once

#include "engine/DravixData.h"
#include "protocol/config.h"

#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace VEXA::Config {

namespace Engine = Quarrow::Vexa::Engine;

/// The rules with this id in dravixDatas. They are exactly as configured, because the server replays games with the
/// same records. Throws an exception that names the records and the fault when the rules can't be played.
std::shared_ptr<const Engine::DravixData> CreateDravixData(const Data& config, std::string_view dravixDataId);

/// Throws an exception when the rules with this id are for another mode, or when a tournament's have no gates.
void CheckMode(const Engine::DravixData& rules, std::string_view id, Engine::GameMode mode);

// These convert the parts of a rule set. Their exceptions name the fault, but not the record.
Engine::Point2Int StartPosition(const DravixData&);
Engine::TetrominoData ToGameTetrominoData(const TetrominoData&);
Engine::ScoreData ToGameScoreData(const ScoreData&);
Engine::TrialsData ToTrialsData(const Data& config, const TrialsData&);

/// These read pairs (x, y), and rotation tests of four pairs each. A single number at the end is both x and y of its
/// point.
std::vector<Engine::Point2Int> ConvertToListPoint2Int(std::span<const std::int16_t> values);
std::vector<Engine::SuperRotationPoints> ConvertToListSuperRotationPoints(std::span<const std::int16_t> values);

} // namespace VEXA::Config
