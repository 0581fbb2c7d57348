/*
 * Supplies the texts that templates of inbox messages insert for their symbols. One table pairs
 * each symbol with its type and a function that makes its text: PromiseImplicits announces the
 * entries, and DeliverImplicits computes their values for the current message. Titles and names
 * are escaped, whereas the body goes through MessageMarkup, which lets a few tags stay. Events,
 * prize draws and the policy's address come from the active configuration, and the player's name
 * from the profile.
 */
#include "ui/screens/inbox/TemplateInboxMessageView.h"

#include "app/profile/ProfileManager.h"
#include "app/util/Util.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "config/DateTimes.h"
#include "config/LocalizedText.h"
#include "runtime/core/Utf8.h"
#include "runtime/text/RichText.h"
#include "ui/screens/inbox/MessageMarkup.h"
#include "ui/widgets/PlayerName.h"

namespace Quarrow::Vexa {

const Config::LocalizedString TemplateInboxMessageView::MESSAGE_TODAY = Config::Create("MESSAGE_TODAY", "Today"),
                              TemplateInboxMessageView::MESSAGE_ONE_DAY_AGO =
                                  Config::Create("MESSAGE_ONE_DAY_AGO", "Yesterday"),
                              TemplateInboxMessageView::MESSAGE_DAYS_AGO_FORMAT =
                                  Config::Create("MESSAGE_DAYS_AGO_FORMAT", "{0:N0} days ago");

namespace {

using Profile::InboxMessage;
using SymbolType = Config::TemplateSymbolType;

const Registered<TemplateInboxMessageView> registeredTemplateInboxMessageView;

/// More than any template has room for. So a huge text costs no time, and its label still ends it with an ellipsis.
constexpr std::size_t mostBytes = 2000;

/// A short text without tags.
template <VEXA::Text InboxMessage::* field>
std::string Plain(const InboxMessage& message) {
    // The cut comes before the escaping, so it can't fall inside an escape sequence and leave half
    // of one behind.
    return RichText::Escape(FirstBytes(message.*field, mostBytes));
}

// std::invoke takes a pointer to a member as well as a function, so the field unread and the test
// HasPreview can both be passed here. An empty text stands for false.
template <auto value>
std::string Flagged(const InboxMessage& message) {
    return std::invoke(value, message) ? "True" : "";
}

std::string Body(const InboxMessage& message) {
    return MessageMarkup(message.body);
}

bool HasPreview(const InboxMessage& message) {
    return !message.previewBody.empty();
}

bool HasAge(const InboxMessage& message) {
    return message.timestamp.has_value();
}

std::string EventTitle(const InboxMessage& message) {
    // A message without an event, or with one that is no longer configured, gets an empty text.
    // PrizeDrawName does the same for draws.
    const Config::ZentideEvent* event = ConfigManager::Active().zentideEvents.Find(message.zentideEventId);
    return event ? RichText::Escape(event->title) : "";
}

std::string PrizeDrawName(const InboxMessage& message) {
    const Config::PrizeDraw* draw = ConfigManager::Active().prizeDraws.Find(message.prizeDrawId);
    return draw ? RichText::Escape(LocalizedValue(draw->nameLabel)) : "";
}

std::string DayOfGame(const InboxMessage& message) {
    constexpr const char* names[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    if (!message.zentideGameStartTime)
        return "";
    // Rounding down to midnight gives the date whose weekday is looked up. The encoding counts
    // from Sunday as 0, which fixes the order of the names: Wednesday is 3.
    const auto day = std::chrono::floor<std::chrono::days>(Config::ToDateTime(*message.zentideGameStartTime));
    return names[std::chrono::weekday(day).c_encoding()];
}

std::string NameOfPlayer(const InboxMessage&) {
    return RichText::Escape(VisibleName(ProfileManager::Player()->basicInfo.value().name));
}

std::string PrivacyPolicyUrl(const InboxMessage&) {
    return ConfigManager::Active().legalSettings.value().privacyPolicyUrl;
}

/// A symbol for the templates. Without a message, its text is that of an empty one.
struct Implicit {
    const char* symbolId;
    SymbolType type;
    std::string (*textOf)(const InboxMessage&);
};

// A new symbol needs only a row here, since both methods below walk this table. Templates refer to
// the ids, so renaming one affects each template that uses it.
const Implicit implicits[] = {
    {"inbox.message.title", SymbolType::String, Plain<&InboxMessage::title>},
    {"inbox.message.body", SymbolType::String, Body},
    {"inbox.message.bodyHeader", SymbolType::String, Plain<&InboxMessage::bodyHeader>},
    {"inbox.message.previewBody", SymbolType::String, Plain<&InboxMessage::previewBody>},
    {"inbox.message.prizeDisplay", SymbolType::String, Plain<&InboxMessage::prizeDisplay>},
    {"inbox.message.age", SymbolType::String, TemplateInboxMessageView::GetDateAgeText},
    {"inbox.message.unread", SymbolType::Flag, Flagged<&InboxMessage::unread>},
    {"inbox.message.previewBody.visible", SymbolType::Flag, Flagged<HasPreview>},
    {"inbox.message.age.visible", SymbolType::Flag, Flagged<HasAge>},
    {"inbox.zentide.title", SymbolType::String, EventTitle},
    {"inbox.zentide.day", SymbolType::String, DayOfGame},
    {"inbox.player.name", SymbolType::String, NameOfPlayer},
    {"inbox.prizedraw.name", SymbolType::String, PrizeDrawName},
    {"privacy.policy.url", SymbolType::String, PrivacyPolicyUrl},
};

} // namespace

std::string TemplateInboxMessageView::GetDateAgeText(const InboxMessage& message) {
    if (!message.timestamp)
        return "";
    const Ticks age = ServerTimeManager::GetUTC() - Config::ToDateTime(*message.timestamp);
    // The cast drops the fraction, so this counts full spans of 24 hours: 23 hours give 0 and
    // "Today", 30 hours give 1 and "Yesterday", 75 hours give 3 and "3 days ago".
    const auto days = std::chrono::duration_cast<std::chrono::days>(age).count();
    // This also covers a timestamp ahead of the server's clock, whose age is negative.
    if (days < 1)
        return LocalizedValue(MESSAGE_TODAY);
    return days == 1 ? std::string(LocalizedValue(MESSAGE_ONE_DAY_AGO))
                     : Util::Format(LocalizedValue(MESSAGE_DAYS_AGO_FORMAT), days);
}

void TemplateInboxMessageView::PromiseImplicits(const AddImplicit& addImplicit) const {
    for (const Implicit& implicit : implicits)
        addImplicit(implicit.type, implicit.symbolId);
}

void TemplateInboxMessageView::DeliverImplicits(Replacements& replacements) {
    // Each promised symbol gets a value even when there is no message. The player's name and the
    // policy's address are then still filled in, as they don't depend on it.
    const InboxMessage message = Info() ? *Info() : InboxMessage();
    for (const Implicit& implicit : implicits)
        replacements[implicit.symbolId] = implicit.textOf(message);
}

} // namespace Quarrow::Vexa
