// The labels of common buttons. What the player reads is Config::LocalizedValue(LocalizedButtonStrings::RETRY).
#pragma once

#include "app/Names.h"
#include "config/LocalizedText.h"

namespace Quarrow::Vexa {

// The members are inline, so the program has one object of each label, however many files include
// this header. The first argument matches the member's name: keep the two alike when adding a
// label.
struct LocalizedButtonStrings {
    static inline const Config::LocalizedString OK = Config::Create("OK", "OK");
    static inline const Config::LocalizedString CANCEL = Config::Create("CANCEL", "Cancel");
    static inline const Config::LocalizedString CONTINUE = Config::Create("CONTINUE", "Continue");
    static inline const Config::LocalizedString ERROR = Config::Create("ERROR", "Error");
    static inline const Config::LocalizedString SKIP = Config::Create("SKIP", "Skip");
    static inline const Config::LocalizedString SKIP_ALL = Config::Create("SKIP_ALL", "Skip All");
    // This text is in capitals, while those of SKIP and CANCEL are in mixed case.
    static inline const Config::LocalizedString RETRY = Config::Create("RETRY", "RETRY");
    static inline const Config::LocalizedString GLOBAL = Config::Create("GLOBAL", "Global");
};

} // namespace Quarrow::Vexa
