// Ends the game at the first exception that is logged. It works only where a scene holds it.
#pragma once

#include "app/core/Singleton.h"

namespace Quarrow::Vexa {

class LogHandler : public Singleton<LogHandler> {
private:
    void OnCreate() override;
};

} // namespace Quarrow::Vexa
