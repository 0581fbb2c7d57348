// Runs routines for plain objects, and for components whose own routines would end when their object is switched off.
#pragma once

#include "app/core/BaseManager.h"

#include <map>
#include <string>
#include <vector>

namespace Quarrow::Vexa {

class CoroutineManager : public BaseManager<> {
public:
    static constexpr std::string_view DefaultGroup = "%Default%";

    void Initialize(const ManagerData& settings) override;

    RoutineHandle Play(Routine routine) { return PlayIn(std::string(DefaultGroup), std::move(routine)); }
    /// Plays the routine in a group that can be stopped as a whole. Throws for the default group.
    RoutineHandle Play(const std::string& groupId, Routine routine);
    void Stop(const RoutineHandle& routine) { routine.Stop(); }
    void Stop(const std::string& groupId);

private:
    RoutineHandle PlayIn(const std::string& groupId, Routine routine);

    std::map<std::string, std::vector<RoutineHandle>> coroutines;
};

} // namespace Quarrow::Vexa
