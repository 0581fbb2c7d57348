/*
 * Loads the configuration, points its links at this server and keeps it both decoded, for the
 * server, and encoded, for clients. Both forms come from the same edited value, so they agree
 * after construction and after each change.
 */
#include "server/content/Configuration.h"

#include "protocol/Encodings.h"
#include "protocol/VisitTexts.h"
#include "server/Disk.h"
#include "server/Secrets.h"
#include "server/web/Http.h"

namespace Quarrow::Local {

namespace {

constexpr std::string_view standIn = "https://vexa.example/";

} // namespace

Configuration::Configuration(const std::filesystem::path& file, std::string ownOrigin) : origin(std::move(ownOrigin)) {
    auto read = VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, ContentOf(file));
    VEXA::EditTexts(Config::Data::Type, &read, [this](const std::string&, std::string& text) { PointHere(text); });
    bytes = VEXA::Encode(VEXA::Encoding::Tiny, read);
    data = std::make_shared<const Config::Data>(std::move(read));
    // Seven hexadecimal digits give at most 268,435,455, which leaves room in an int for the
    // increments in Change.
    version = std::stoi(DigestOf(bytes).substr(0, 7), nullptr, 16);
}

std::string Configuration::Url() const {
    return origin + ConfigPath + "?version=" + std::to_string(version);
}

void Configuration::PointHere(std::string& text) const {
    const std::string here = origin + "/";
    // The search resumes behind the inserted text, so an origin that itself contained the prefix
    // couldn't cause an endless loop.
    for (std::size_t at = 0; (at = text.find(standIn, at)) != text.npos; at += here.size())
        text.replace(at, standIn.size(), here);
}

void Configuration::Change(const std::function<void(Config::Data&)>& edit) {
    // The edit works on a copy, because holders of SharedData still read the old object.
    Config::Data edited = *data;
    if (edit)
        edit(edited);
    bytes = VEXA::Encode(VEXA::Encoding::Tiny, edited);
    ++version;
    const std::lock_guard lock(mutex);
    data = std::make_shared<const Config::Data>(std::move(edited));
}

} // namespace Quarrow::Local
