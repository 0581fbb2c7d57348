#include "server/cup/Prizes.h"

#include "config/DateTimes.h"
#include "config/LocalizedText.h"
#include "server/Secrets.h"

namespace Quarrow::Local {

namespace {

Profile::InboxMessage MessageFor(const Config::PrizeDraw& draw, const Cup& cup, Instant now) {
    const std::string prize = "$" + std::to_string(draw.amount);
    Profile::InboxMessage message("prize-" + RandomHex(8), "You won " + prize,
                                  std::string(Config::LocalizedValue(*draw.nameLabel)) + " of the "
                                      + std::string(cup.event.title) + ": " + prize + " is yours.",
                                  0, false, true, "prize", "prize-" + std::string(draw.prizeDrawId));
    message.timestamp = Config::FromDateTime(now);
    message.prizeDisplay = prize;
    message.zentideEventId = cup.event.zentideEventId;
    message.prizeDrawId = draw.prizeDrawId;
    message.zentideGameStartTime = Config::FromDateTime(cup.gameStarts);
    message.zentideInstanceId = cup.gameSessionId;
    return message;
}

} // namespace

void HandOutPrizes(World& world, const Cup& cup, const std::map<std::string, std::set<std::string>>& drawn) {
    world.database.Transact([&] {
        for (const auto& [drawId, players] : drawn)
            for (const std::string& id : players)
                if (const Account* account = world.accounts.Find(id))
                    world.accounts.Edit(*account, [&](Account& edited) {
                        const Config::PrizeDraw& draw = world.configuration.Data().prizeDraws.at(drawId);
                        edited.profile.inboxMessages.push_back(MessageFor(draw, cup, world.Now()));
                    });
    });
}

} // namespace Quarrow::Local
