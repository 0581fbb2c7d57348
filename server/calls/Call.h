// A call of the backend as its answer sees it, and the table that leads from a path to its answer.
#pragma once

#include "server/Envelope.h"
#include "server/World.h"

namespace Quarrow::Local {

struct Call {
    World& world;
    /// Who calls. A sign-in begins without, and sets it.
    const Account* account = nullptr;

    const Config::Data& Data() const { return world.configuration.Data(); }
    const Profile::Player& Player() const { return account->profile; }
    /// The reply brings the client what has changed.
    void Edit(const std::function<void(Profile::Player&)>& edit) const {
        world.accounts.Edit(*account, [&](Account& edited) { edit(edited.profile); });
    }
};

/// For calls that have no record of their own to send or to get: all empty records are alike on the wire.
using NoRecord = Protocol::PlayerPollResponse;

struct Endpoint {
    enum class Access { Session, SignIn };
    struct Answer {
        const VEXA::RecordType* type;
        std::shared_ptr<const void> record;
    };

    /// A function that returns nothing answers with an empty record. It refuses by throwing a Refusal.
    template <class In, class Out>
    Endpoint(std::string_view path, Out (*function)(Call&, const In&), Access access = Access::Session)
        : path(path), access(access), requestType(&In::Type), answer([function](Call& call, const void* request) {
              if constexpr (std::is_void_v<Out>) {
                  function(call, *static_cast<const In*>(request));
                  return Answer{&NoRecord::Type, NoRecord::Type.make()};
              } else {
                  return Answer{&Out::Type, std::make_shared<Out>(function(call, *static_cast<const In*>(request)))};
              }
          }) {}

    std::string_view path;
    Access access;
    const VEXA::RecordType* requestType;
    std::function<Answer(Call&, const void* request)> answer;
};

/// The answer of a call that needs no more than its record checked.
template <class In>
void Acknowledge(Call&, const In&) {}

// One file each.
using Endpoints = std::vector<Endpoint>;
Endpoints SignInCalls();
Endpoints PlayerCalls();
Endpoints InboxCalls();
Endpoints SoloCalls();
Endpoints LeaderboardCalls();
Endpoints MatchCalls();
Endpoints DebugCalls();

} // namespace Quarrow::Local
