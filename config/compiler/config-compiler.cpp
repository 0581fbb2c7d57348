// Compiles the configuration as people write it into the file that the game loads.
#include "config/PrizeDraws.h"
#include "config/compiler/AuthoredConfig.h"
#include "config/compiler/Games.h"
#include "config/compiler/PackedBundles.h"
#include "config/compiler/References.h"
#include "protocol/Encodings.h"

#include <fstream>
#include <iostream>

// Exits with 0 once the file is written, 1 if a step throws and 2 for a wrong number of arguments.
// The count includes the program's own name, so 4 means three arguments.
int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "usage: config-compiler FOLDER PACKED_BUNDLES FILE\n";
        return 2;
    }
    try {
        VEXA::Config::Data data = VEXA::Config::ReadAuthoredConfig(arguments[1]);
        VEXA::Config::CheckReferences(data);
        VEXA::Config::DescribeBundles(VEXA::Config::ReadPackedBundles(arguments[2]), data);
        VEXA::Config::CheckGames(data);
        for (const auto& [id, prizes] : data.prizeDrawSets)
            VEXA::Config::CalculateTotalAmount(prizes, data);

        // Opening empties the file, so it waits until the steps above have passed: a rejected
        // configuration leaves the previous file as it was.
        std::ofstream file(arguments[3], std::ios::binary);
        file << VEXA::Encode(VEXA::Encoding::Tiny, data);
        // Closing flushes the buffer, so the check below also sees a write that fails late.
        file.close();
        if (!file)
            throw std::runtime_error(std::string("can't write ") + arguments[3]);
    } catch (const std::exception& error) {
        std::cerr << "config-compiler: " << error.what() << "\n";
        return 1;
    }
}
