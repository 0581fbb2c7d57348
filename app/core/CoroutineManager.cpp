/*
 * Starts routines on this component and files their handles by group id, so that a group can be
 * stopped together. Both ways to play end in PlayIn.
 */
#include "app/core/CoroutineManager.h"

#include <stdexcept>

namespace Quarrow::Vexa {

void CoroutineManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    coroutines.clear();
}

RoutineHandle CoroutineManager::Play(const std::string& groupId, Routine routine) {
    if (groupId == DefaultGroup)
        throw std::invalid_argument("groupId " + groupId + " is reserved");
    return PlayIn(groupId, std::move(routine));
}

void CoroutineManager::Stop(const std::string& groupId) {
    // The group leaves the map before its routines are stopped, so a routine started under the
    // same id meanwhile goes into a new list, not the one being walked.
    if (const auto group = coroutines.extract(groupId))
        for (const RoutineHandle& routine : group.mapped())
            routine.Stop();
}

/// The default group is never stopped, so routines that have ended leave their group here.
RoutineHandle CoroutineManager::PlayIn(const std::string& groupId, Routine routine) {
    const RoutineHandle started = StartRoutine(std::move(routine));
    std::vector<RoutineHandle>& group = coroutines[groupId];
    std::erase_if(group, [](const RoutineHandle& listed) { return !listed.IsRunning(); });
    group.push_back(started);
    return started;
}

} // namespace Quarrow::Vexa
