#include "config/BuildNumber.h"

#include "engine/DravixEngine.h"

namespace VEXA::Config {

int BuildNumber() {
    std::uint32_t number = SHARED;
    for (const char digit : Quarrow::Vexa::Engine::DravixEngine::Hash)
        number = number * 31 + std::uint32_t(digit);
    return int(number % 1'000'000); // the settings show it on a line with other numbers
}

} // namespace VEXA::Config
