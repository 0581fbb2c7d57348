/*
 * Checks a ticket's size and form, then stores its body as it came in the database, where it gets
 * its number. Each outcome is a JSON reply with a status of its own, and an exception on the way
 * becomes a 503.
 */
#include "server/HelpDesk.h"

#include "config/DateTimes.h"
#include "server/Names.h"
#include "server/web/Json.h"

#include <iostream>

namespace Quarrow::Local {

namespace {

constexpr std::size_t mostTicketBytes = 32 << 10;
constexpr std::int64_t mostTicketsKept = 1000;

/// Whether there is such a text, and not an empty one.
bool HasText(const Json& ticket, const char* pointer) {
    // The order of the tests matters: the text is only fetched once it is known to exist and to be
    // a string.
    const Json::json_pointer place(pointer);
    return ticket.contains(place) && ticket[place].is_string() && !ticket[place].get_ref<const std::string&>().empty();
}

bool IsTicket(const Json& ticket) {
    if (!HasText(ticket, "/request/requester/email") || !HasText(ticket, "/request/subject")
        || !HasText(ticket, "/request/comment/body"))
        return false;
    // The texts found above prove that "request" is an object, which value() needs. Missing fields
    // count as an empty list, which passes.
    const Json fields = ticket["request"].value("custom_fields", Json::array());
    return fields.is_array() && std::ranges::all_of(fields, [](const Json& field) {
               return field.is_object() && field.contains("id") && field["id"].is_number_integer()
                      && field.contains("value");
           });
}

Reply JsonReply(int status, const Json& body) {
    return {status, {{"Content-Type", "application/json"}}, body.dump()};
}

} // namespace

Reply TakeTicket(const std::string& body, Instant now, Database& database) try {
    if (body.size() > mostTicketBytes)
        return JsonReply(413, {{"error", "The request is too long"}});
    if (!IsTicket(JsonIn(body)))
        return JsonReply(400, {{"error", "That is no request to the help desk"}});
    std::int64_t number = 0;
    // Search, insertion and clearing belong to one transaction. A repeat is recognized by its
    // identical body and gets the number, and the 201, of the first.
    database.Transact([&] {
        // A player whom the answer hasn't reached sends the same again.
        auto numbers = database.Rows<std::int64_t>("SELECT number FROM tickets WHERE request = ?1", {body});
        if (numbers.empty())
            numbers =
                database.Rows<std::int64_t>("INSERT INTO tickets (time, request) VALUES (?1, ?2) RETURNING number",
                                            {Config::FromDateTime(now).epochSeconds, body});
        std::tie(number) = numbers[0];
        // Ticket 1500 removes those up to 500 and leaves 501 to 1500. For a repeat with an older
        // number this removes nothing new.
        database.Run("DELETE FROM tickets WHERE number <= ?1", {number - mostTicketsKept});
    });
    return JsonReply(201, {{"request", {{"id", number}, {"status", "new"}}}});
} catch (const std::exception& error) {
    std::cerr << "A request to the help desk isn't kept: " << error.what() << "\n";
    return JsonReply(503, {{"error", "The request can't be kept now"}});
}

} // namespace Quarrow::Local
