/*
 * Writes a message about each won prize into the winner's inbox, within one transaction. For each
 * draw and winner, the message is built with the amount in the currency's format, put at the front
 * of the inbox, and the inbox is then cut to its limit. That order matters, since the cut takes
 * the front to be the latest.
 */
#include "server/cup/Prizes.h"

#include "config/DateTimes.h"
#include "server/Secrets.h"

#include <unicode/decimfmt.h>

#include <ranges>

namespace Quarrow::Local {

namespace {

/// The format is a number pattern with the sign of the currency, such as "$#,##0".
std::string Money(std::int32_t amount, const std::string& format) {
    UErrorCode error = U_ZERO_ERROR;
    // The symbols are English whatever the server's locale, so 1500 with "$#,##0" becomes
    // "$1,500". ICU reports a bad pattern through the error code instead of throwing, and then the
    // plain digits are used, so that the winner still gets a message.
    const icu::DecimalFormat pattern(icu::UnicodeString::fromUTF8(format),
                                     icu::DecimalFormatSymbols(icu::Locale::getEnglish(), error), error);
    if (U_FAILURE(error))
        return std::to_string(amount);
    icu::UnicodeString text;
    std::string money;
    return pattern.format(amount, text).toUTF8String(money);
}

Profile::InboxMessage MessageFor(const Config::PrizeDraw& draw, const Cup& cup, Instant now) {
    const std::string prize = Money(draw.amount, cup.config->prizeDrawSets.at(cup.event.prizeDrawSetId).currencyFormat);
    const std::string title = cup.event.title, name = draw.nameLabel->value;
    Profile::InboxMessage message("prize-" + RandomHex(8), "You won " + prize,
                                  name + " in the " + title + ": " + prize + " in play money is yours.", 0, true, true,
                                  "prize", "prize-" + std::string(draw.prizeDrawId));
    message.previewBody = name + " in the " + title;
    message.timestamp = Config::FromDateTime(now);
    message.prizeDisplay = prize;
    message.zentideEventId = cup.event.zentideEventId;
    message.prizeDrawId = draw.prizeDrawId;
    message.zentideGameStartTime = Config::FromDateTime(cup.gameStarts);
    message.zentideInstanceId = cup.gameSessionId;
    return message;
}

/// The inbox begins with the latest message. A prize that is still to be claimed is only dropped when there is nothing
/// else.
void DropOldest(std::vector<Profile::InboxMessage>& inbox) {
    constexpr std::size_t mostMessages = 200;
    while (inbox.size() > mostMessages) {
        // Looks from the oldest message for one that has no prize or whose form is completed. It
        // may be newer than prizes that are still to be claimed, which then outlast it.
        const auto oldest = std::ranges::find_if(inbox | std::views::reverse, [](const auto& message) {
            return message.prizeDrawId.empty() || message.formCompleted.value_or(false);
        });
        // The base of a reverse iterator points one past its element, hence the step back. When
        // nothing was found, the last message goes, which is the oldest.
        inbox.erase(oldest == inbox.rend() ? inbox.end() - 1 : oldest.base() - 1);
    }
}

} // namespace

void HandOutPrizes(World& world, const Cup& cup, const Protocol::RealTime::ZentideUpdatePrizeDrawPoolRequest& won) {
    world.database.Transact([&] {
        for (const auto& [drawId, players] : won.prizeDrawNotifications)
            for (const std::string& id : players)
                if (const Account* account = world.accounts.Find(id))
                    world.accounts.Edit(*account, [&](Account& edited) {
                        // Ids without an account are passed over. A player who is listed under two
                        // draws gets two messages.
                        auto& inbox = edited.profile.inboxMessages;
                        inbox.insert(inbox.begin(), MessageFor(cup.config->prizeDraws.at(drawId), cup, world.Now()));
                        DropOldest(inbox);
                    });
    });
}

} // namespace Quarrow::Local
