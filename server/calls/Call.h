// The context of a call, and the table of the functions that answer the calls.
#pragma once

#include "server/World.h"
#include "server/cup/Cups.h"
#include "server/match/Matchmaker.h"
#include "server/web/Envelope.h"

namespace Quarrow::Local {

struct Call {
    World& world;
    Matchmaker& matchmaker;
    Cups& cups;
    /// The account of the caller. It is null when a sign-in begins, and the sign-in sets it.
    const Account* account = nullptr;

    const Config::Data& Data() const { return world.configuration.Data(); }
    const Profile::Player& Player() const { return account->profile; }
    /// Changes the caller's profile. The reply contains the changed parts.
    void Edit(const std::function<void(Profile::Player&)>& edit) const {
        world.accounts.Edit(*account, [&](Account& edited) { edit(edited.profile); });
    }
};

/// Stands for the request or the reply of a call without data. Any empty record will do, because all are encoded alike.
using NoRecord = Protocol::PlayerPollResponse;

struct Endpoint {
    enum class Access { Session, SignIn };
    struct Answer {
        const VEXA::RecordType* type;
        std::shared_ptr<const void> record;
    };

    /// The function answers the call, with an empty record if it returns nothing. To refuse the call, it throws a
    /// Refusal.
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

/// Answers a call that needs nothing but a valid request.
template <class In>
void Acknowledge(Call&, const In&) {}

// Each of these groups of calls has a file of its own.
using Endpoints = std::vector<Endpoint>;
Endpoints SignInCalls();
Endpoints PlayerCalls();
Endpoints InboxCalls();
Endpoints SoloCalls();
Endpoints LeaderboardCalls();
Endpoints MatchCalls();
Endpoints DebugCalls();

} // namespace Quarrow::Local
