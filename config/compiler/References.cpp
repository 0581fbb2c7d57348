/*
 * Walks the texts of the configuration and checks those that are ids. VisitTexts hands over each
 * text with the name of its field, ReferenceOf picks the map that this name points to, and
 * HasEntry searches that map for the text. The choice rests on names alone, so a text whose name
 * has no fitting end is skipped. The first id without an entry ends the walk with an exception.
 */
#include "config/compiler/References.h"

#include "base/Exception.h"
#include "protocol/VisitTexts.h"

#include <algorithm>

namespace VEXA::Config {

namespace {

/// Texts of fields whose names, such as "Asset.BundleId", end with these words are ids of these maps of the root.
struct Reference {
    std::string_view nameEnd;
    // Must be the name of a field of Data that is a map with text keys, since HasEntry relies on
    // it.
    const char* map;
};
// An id field with a new kind of name needs a row here, or it isn't checked.
constexpr Reference References[] = {
    {"AssetId", "assets"},
    {"PrizeDraw.Icon", "assets"},
    {"TemplatePrefetch.Id", "assets"},
    {"TemplateIds", "templates"},
    {"BundleId", "androidBundles"},
    {"Dependencies", "androidBundles"},
    {"AssetCacheId", "assetCaches"},
    {"EventId", "events"},
    {"EventIds", "events"},
    {"EventGate.Id", "events"},
    {"ZentideEventId", "zentideEvents"},
    {"LeaderboardId", "leaderboards"},
    {"CurrencyId", "currencies"},
    {"RegionId", "regions"},
    {"DravixDataId", "dravixDatas"},
    {"DefaultDravixDataSolo", "dravixDatas"},
    {"DefaultDravixDataVantor", "dravixDatas"},
    {"PrizeDrawSetId", "prizeDrawSets"},
    {"Prizes", "prizeDraws"},
    {"FallbackThemeId", "themes"},
    {"PlayerDefaultCityId", "cities"},
    {"ConflictingTestBucketIds", "testBuckets"},
    {"TestBucketGate.Id", "testBuckets"},
    {"ShareZentideLobby", "shareText"},
    {"ShareWinnerInboxMessage", "shareText"},
    {"ShareHomeScreen", "shareText"},
    {"DateWeekdayName", "weekdayNames"},
    {"DateWeekdayNameShort", "weekdayNames"},
    {"DateMonthName", "monthNames"},
    {"DateMonthNameShort", "monthNames"},
    {"DateMonthGenitive", "monthNames"},
    {"DateMonthGenitiveShort", "monthNames"},
};

/// The reference with the longest end that fits.
const Reference* ReferenceOf(const std::string& name) {
    // "ZentideEventId" also ends with "EventId", and the longer end wins, so the id is sought in
    // zentideEvents and not in events. The order of the table therefore doesn't matter.
    const Reference* longest = nullptr;
    for (const Reference& reference : References)
        if (name.ends_with(reference.nameEnd) && (!longest || reference.nameEnd.size() > longest->nameEnd.size()))
            longest = &reference;
    return longest;
}

bool HasEntry(const Data& data, const char* map, const std::string& id) {
    const Field& field = *Data::Type.Find(map);
    const void* value = field.Get(&data);
    if (!value)
        return false;
    const ContainerType& type = *field.type->container;
    const auto entries = type.elements(value);
    // Entries lie one stride apart, and each must begin with its std::string key, as this reads
    // the start of the entry as the key.
    for (std::size_t i = 0; i < entries.count; ++i)
        if (*reinterpret_cast<const std::string*>(entries.first + i * type.stride) == id)
            return true;
    return false;
}

} // namespace

void CheckReferences(const Data& data) {
    VisitTexts(Data::Type, &data, [&](const std::string& name, const std::string& id) {
        // An empty id counts as no reference and passes.
        const Reference* reference = ReferenceOf(name);
        if (reference && !id.empty() && !HasEntry(data, reference->map, id))
            throw Quarrow::Exception(name + ": " + reference->map + " has no entry '" + id + "'");
    });
}

} // namespace VEXA::Config
