/*
 * Loads, adds and edits player accounts, with the database as the lasting store and a map of
 * entries in memory. Find fills the map on first use. Edit changes a copy, writes it and then
 * updates the entry in place, so references handed out earlier show the new state. Each entry
 * notes the revision at which a part last changed, from which ChangesSince picks what a client
 * lacks.
 */
#include "server/players/Accounts.h"

#include "base/Exception.h"
#include "protocol/Encodings.h"
#include "server/Secrets.h"

#include <iostream>

namespace Quarrow::Local {

using Profile::Player;
using Protocol::Leaderboard::LeaderboardPositionInfo;
using VEXA::Encoding;

namespace {

// Puts the one part into an otherwise empty profile and encodes that, so that parts of different
// types can all be compared as bytes.
std::string BytesOf(const VEXA::Field& part, const Player& profile) {
    Player alone;
    part.Copy(&alone, part, &profile);
    return VEXA::Encode(Encoding::Compact, alone);
}

std::vector<std::int16_t> PartsThatDiffer(const Player& a, const Player& b) {
    std::vector<std::int16_t> ids;
    for (const VEXA::Field& part : Player::Type.fields)
        if (BytesOf(part, a) != BytesOf(part, b))
            ids.push_back(part.id);
    return ids;
}

// Read and Write both insist on this, because MakeCard and Account::Whereabouts dereference parts
// without a check.
bool HasAllParts(const Player& profile) {
    return profile.basicInfo && profile.playerPreferences && profile.analyticsInfo && profile.rateUsConfig
           && profile.location && profile.zentideInfo;
}

LeaderboardPositionInfo MakeCard(const Player& profile) {
    const Profile::BasicInfo& info = *profile.basicInfo;
    LeaderboardPositionInfo card(0,
                                 Profile::SocialBasicInfo(info.gamerId, info.name, info.lastActivity,
                                                          profile.playerPreferences->selectedAvatar,
                                                          profile.location->city),
                                 0);
    card.eligible = profile.zentideInfo->eligible;
    return card;
}

} // namespace

const Account* Accounts::OfDevice(std::string_view deviceToken) {
    const std::string digest = DigestOf(deviceToken);
    const auto players = database.Rows<std::string>("SELECT player FROM devices WHERE token = ?1", {digest});
    if (players.empty())
        return nullptr;
    const auto& [gamerId] = players[0];
    if (const Account* account = Find(gamerId))
        return account;
    database.Run("DELETE FROM devices WHERE token = ?1", {digest});
    std::cerr << "The account of player " << gamerId << " is damaged, and the device gets a new one.\n";
    return nullptr;
}

const Account* Accounts::Find(const std::string& gamerId) const {
    if (const auto found = entries.find(gamerId); found != entries.end())
        return &found->second.account;
    std::optional<Account> stored = Read(gamerId);
    return stored ? &Keep(std::move(*stored)) : nullptr;
}

std::optional<Account> Accounts::Read(const std::string& gamerId) const {
    // The query runs outside the try block, so an error of the database reaches the caller. A
    // record that can't be decoded or lacks a part reads like a missing one.
    for (const auto& [profile] : database.Rows<std::string>("SELECT profile FROM players WHERE id = ?1", {gamerId}))
        try {
            Account account{VEXA::Decode<Player>(Encoding::Compact, profile)};
            if (HasAllParts(account.profile))
                return account;
        } catch (const std::exception&) { // it isn't such a record
        }
    return std::nullopt;
}

LeaderboardPositionInfo Accounts::CardOf(const std::string& gamerId) const {
    for (const auto& [card] : database.Rows<std::string>("SELECT card FROM player_cards WHERE player = ?1", {gamerId}))
        return VEXA::Decode<LeaderboardPositionInfo>(Encoding::Compact, card);
    if (const std::optional<Account> account = Read(gamerId))
        return MakeCard(account->profile);
    LeaderboardPositionInfo unknown(0, Profile::SocialBasicInfo(), 0);
    unknown.player->gamerId = gamerId;
    return unknown;
}

std::size_t Accounts::Count() const {
    return std::size_t(std::get<0>(database.Rows<std::int64_t>("SELECT count(*) FROM players").at(0)));
}

bool Accounts::IsNameTaken(const std::string& name, const Account& except) const {
    return !database
                .Rows<std::string>("SELECT id FROM players WHERE name = ?1 AND id <> ?2 LIMIT 1",
                                   {name, except.GamerId()})
                .empty();
}

const Account& Accounts::Keep(Account account) const {
    // The id and the revision are taken before the account is moved from. If the id is already in
    // the map, emplace keeps the old entry and that one is returned.
    const std::string id = account.GamerId();
    const std::int64_t revision = account.Revision();
    return entries.emplace(id, Entry{std::move(account), revision}).first->second.account;
}

void Accounts::Write(const Account& account) {
    if (!HasAllParts(account.profile))
        throw Exception("The profile lacks a part");
    const Whereabouts place = account.Whereabouts();
    database.Run("INSERT INTO players (id, name, banned, region, country, state, city, profile)"
                 " VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8) ON CONFLICT DO UPDATE SET name = excluded.name,"
                 " banned = excluded.banned, region = excluded.region, country = excluded.country,"
                 " state = excluded.state, city = excluded.city, profile = excluded.profile",
                 {account.GamerId(), account.profile.basicInfo->name, place.isBanned, place.region, place.country,
                  place.state, place.city, Database::Bytes{VEXA::Encode(Encoding::Compact, account.profile)}});
    // The last condition skips the update when the card is the same, as after an edit of parts
    // that it doesn't show.
    database.Run("INSERT INTO player_cards (player, card) VALUES (?1, ?2)"
                 " ON CONFLICT DO UPDATE SET card = excluded.card WHERE card <> excluded.card",
                 {account.GamerId(), Database::Bytes{VEXA::Encode(Encoding::Compact, MakeCard(account.profile))}});
}

const Account& Accounts::Add(std::string_view deviceToken, Account account) {
    const std::string id = account.GamerId();
    if (Find(id))
        throw Exception("A new player would take the place of another");
    database.Transact([&] {
        Write(account);
        database.Run("INSERT INTO devices (token, player) VALUES (?1, ?2)", {DigestOf(deviceToken), id});
        Keep(std::move(account));
        // The map in memory isn't covered by the database's own rollback, so the entry has to be
        // taken out separately.
        database.OnUndo([this, id] { entries.erase(id); });
    });
    return entries.at(id).account;
}

void Accounts::Edit(const Account& account, const std::function<void(Account&)>& edit) {
    // The argument must be the reference that this class handed out, not a copy: further down, it
    // is expected to change together with the entry.
    Entry& entry = entries.at(account.GamerId());
    Account edited = account;
    edit(edited);
    if (!edited.profile.basicInfo || edited.GamerId() != account.GamerId())
        throw Exception("A player's id can't change");

    // Compared before the revision goes up, or else basicInfo would differ after an edit that
    // changes nothing.
    const std::vector<std::int16_t> changed = PartsThatDiffer(account.profile, edited.profile);
    if (changed.empty())
        return;
    edited.profile.basicInfo->revision = account.Revision() + 1;
    database.Transact([&] {
        Write(edited);
        // Set up before the entry changes, so that the copy holds the old account and revisions.
        // The reference stays valid, since an unordered_map doesn't move its elements.
        database.OnUndo([&entry, before = entry] { entry = before; });
        // Read before the assignment, after which the account gives the new place and the new
        // revision. So after an edit at revision 7, the changed parts are marked with 8.
        const Whereabouts from = account.Whereabouts();
        entry.account = std::move(edited);
        for (const std::int16_t part : changed)
            entry.changedAt[part] = account.Revision();
        if (const Whereabouts to = account.Whereabouts(); to != from && onMove)
            onMove(account.GamerId(), from, to);
    });
}

Player Accounts::ChangesSince(const Account& account, std::int64_t revision) const {
    const Entry& entry = entries.at(account.GamerId());
    // Suppose the entry was loaded at revision 5 and is now at 8. A client at 4 may lack changes
    // that weren't noted, and one at 9 doesn't fit this history, so both get everything. One at 6
    // gets the parts marked 7 or 8.
    if (revision < entry.firstRevision || revision > account.Revision())
        return account.profile;

    Player changes;
    for (const VEXA::Field& part : Player::Type.fields)
        if (const auto at = entry.changedAt.find(part.id); at != entry.changedAt.end() && at->second > revision)
            part.Copy(&changes, part, &account.profile);
    // This part may have no mark for the change, as Edit raises the revision only after comparing.
    if (revision != account.Revision())
        changes.basicInfo = account.profile.basicInfo; // it tells the revision
    return changes;
}

} // namespace Quarrow::Local
