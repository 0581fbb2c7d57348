#include "server/Accounts.h"

#include "base/Exception.h"
#include "protocol/Encodings.h"
#include "server/Disk.h"
#include "server/Secrets.h"

#include <iostream>

namespace Quarrow::Local {

using Profile::Player;

namespace {

constexpr char extension[] = ".json";

std::string BytesOf(const VEXA::Field& part, const Player& profile) {
    Player alone;
    part.Copy(&alone, part, &profile);
    return VEXA::Encode(VEXA::Encoding::Compact, alone);
}

std::vector<std::int16_t> PartsThatDiffer(const Player& a, const Player& b) {
    std::vector<std::int16_t> ids;
    for (const VEXA::Field& part : Player::Type.fields)
        if (BytesOf(part, a) != BytesOf(part, b))
            ids.push_back(part.id);
    return ids;
}

std::optional<std::string> ContentIfAtHand(const std::filesystem::path& file) try {
    return ContentOf(file);
} catch (const std::exception& error) {
    std::cerr << "A player's file is left out: " << error.what() << "\n";
    return std::nullopt;
}

void PutAside(const std::filesystem::path& file, std::string_view why) {
    const std::string aside = file.string() + ".damaged-" + RandomHex(4);
    std::error_code error;
    std::filesystem::rename(file, aside, error);
    std::cerr << "A player's file is damaged and is kept as " << (error ? file.string() : aside) << ": " << why << "\n";
}

} // namespace

Accounts::Accounts(std::filesystem::path ownFolder) : folder(std::move(ownFolder)) {
    std::error_code noFolderYet;
    for (const auto& entry : std::filesystem::directory_iterator(folder, noFolderYet))
        if (entry.path().extension() == extension)
            Load(entry.path());
}

void Accounts::Load(const std::filesystem::path& file) {
    const std::optional<std::string> content = ContentIfAtHand(file);
    if (!content)
        return;
    try {
        Account account = AccountFromJson(*content);
        if (Find(account.GamerId()))
            throw Exception("Another file holds the same player");
        Keep(std::move(account), file);
    } catch (const std::exception& error) {
        PutAside(file, error.what());
    }
}

std::filesystem::path Accounts::FileOf(std::string_view deviceToken) const {
    return folder / (DigestOf(deviceToken) + extension);
}

const Account& Accounts::Keep(Account account, std::filesystem::path file) {
    const std::string id = account.GamerId();
    const std::int64_t revision = account.Revision();
    return entries.emplace(id, Entry{std::move(account), std::move(file), revision, {}}).first->second.account;
}

const Account* Accounts::OfDevice(std::string_view deviceToken) const {
    const std::filesystem::path file = FileOf(deviceToken);
    for (const auto& [id, entry] : entries)
        if (entry.file == file)
            return &entry.account;
    return nullptr;
}

const Account* Accounts::Find(const std::string& gamerId) const {
    const auto found = entries.find(gamerId);
    return found == entries.end() ? nullptr : &found->second.account;
}

const Account& Accounts::Add(std::string_view deviceToken, Account account) {
    const std::filesystem::path file = FileOf(deviceToken);
    if (std::filesystem::exists(file) || Find(account.GamerId()))
        throw Exception("A new player would take the place of another");
    Replace(file, ToJson(account));
    return Keep(std::move(account), file);
}

void Accounts::Edit(const Account& account, const std::function<void(Account&)>& edit) {
    Entry& entry = entries.at(account.GamerId());
    Account edited = account;
    edit(edited);
    if (!edited.profile.basicInfo || edited.GamerId() != account.GamerId())
        throw Exception("A player's id can't change");

    const std::vector<std::int16_t> changed = PartsThatDiffer(account.profile, edited.profile);
    if (changed.empty() && edited.soloResults == account.soloResults)
        return;
    edited.profile.basicInfo->revision = account.Revision() + (changed.empty() ? 0 : 1);
    Replace(entry.file, ToJson(edited));

    entry.account = std::move(edited);
    for (const std::int16_t part : changed)
        entry.changedAt[part] = account.Revision();
}

Player Accounts::ChangesSince(const Account& account, std::int64_t revision) const {
    const Entry& entry = entries.at(account.GamerId());
    if (revision < entry.firstRevision || revision > account.Revision())
        return account.profile;

    Player changes;
    for (const VEXA::Field& part : Player::Type.fields)
        if (const auto at = entry.changedAt.find(part.id); at != entry.changedAt.end() && at->second > revision)
            part.Copy(&changes, part, &account.profile);
    if (revision != account.Revision())
        changes.basicInfo = account.profile.basicInfo; // it tells the revision
    return changes;
}

} // namespace Quarrow::Local
