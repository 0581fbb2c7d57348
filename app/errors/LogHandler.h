// Ends the game at the first exception that is logged. It works only in a scene that contains it.
#pragma once

#include "app/core/Singleton.h"

namespace Quarrow::Vexa {

class LogHandler : public Singleton<LogHandler> {
private:
    void OnCreate() override;
};

} // namespace Quarrow::Vexa
