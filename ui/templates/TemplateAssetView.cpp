/*
 * Builds a templated view in a fixed order: old nested content goes, the symbol table is made
 * anew, and the elements below then resolve their settings against it through GetReplacement. A
 * top view also gathers the elements that change with time. One routine refreshes those that are
 * due and waits for the earliest time still ahead; a new setup or OnEnable restarts it.
 */
#include "ui/templates/TemplateAssetView.h"

#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "app/profile/LocalizationManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "runtime/core/Log.h"
#include "runtime/scene/FieldList.h"
#include "ui/templates/TemplateUtilities.h"

namespace Quarrow::Vexa {

const Registered<TemplateAssetView> registeredTemplateAssetView;

void TemplateAssetView::Setup(Ref<IAssetLoader> loader, const std::vector<std::string>& withTemplates,
                              Ref<Component> sourceOverride, bool isTopView) {
    // Goes before the search for elements below, which would otherwise still find those in the
    // nested content of the last setup.
    for (const auto& element : Object().GetComponentsInChildren<ITemplateAssetElementRecycler>(Inactive::Include))
        element->Recycle();
    InitReplacements(withTemplates);

    const Ref<Component> source = sourceOverride ? sourceOverride : Ref<Component>(*Object().Components().front());
    for (const auto& element : Object().GetComponentsInChildren<ITemplateAssetElement>(Inactive::Include))
        element->Setup(loader, *this, source);

    refreshList.clear();
    // Comes after the elements' Setup, so that the list also has elements of nested views that
    // were created there.
    if (isTopView)
        refreshList = Object().GetComponentsInChildren<ITemplateAssetElementRefresh>(Inactive::Include);
    RestartRefreshing();
}

void TemplateAssetView::InitReplacements(const std::vector<std::string>& templateIds) {
    replacements.clear();
    const auto& templates = ConfigManager::Active().templates;
    for (const std::string& id : templateIds)
        if (const auto found = templates.find(id); found == templates.end())
            Log::Warning("Template did not exist:" + id);
        else
            for (const Config::TemplateReplacement& symbol : found->second)
                replacements[symbol.symbolId] = {symbol.replacement, id};
    // Implicit symbols have no template id, so the count of configured ones falls when an implicit
    // one replaces one of them: with 5 configured and one replaced, 4 < 5 gives the warning.
    const auto configured = std::ptrdiff_t(replacements.size());
    DeliverImplicits(replacements);
    const auto isConfigured = [](const auto& symbol) { return !symbol.second.templateId.empty(); };
    if (std::ranges::count_if(replacements, isConfigured) < configured)
        Log::Warning("A template defines a symbol that " + TypeName() + " delivers itself");
}

TemplateSetting TemplateAssetView::GetReplacement(const TemplateSetting& objectId, bool isString) {
    if (!objectId || !TemplateUtilities::AttributeIsSymbol(*objectId))
        return objectId;
    const std::string symbol = objectId->substr(1, objectId->size() - 2);
    const auto found = replacements.find(symbol);
    if (found == replacements.end()) {
        for (const auto& [known, replacement] : replacements)
            L::Class(known);
        throw VexaException("Could not find replacement for " + symbol);
    }
    const auto& [text, templateId] = found->second;
    if (!isString || templateId.empty())
        return text;
    // Symbol "title" of template "tip" has the key "Templates.tip.title". A missing or empty
    // translation leaves the configured text.
    const Config::LocalizedString* translated = LocalizationManager::Find("Templates." + templateId + "." + symbol);
    return translated && !translated->value.empty() ? translated->value : text;
}

void TemplateAssetView::RestartRefreshing() {
    // Stopping first keeps a second routine from running beside the old one. An inactive object
    // starts none until OnEnable.
    refreshing.Stop();
    if (!refreshList.empty() && Object().IsActive())
        refreshing = StartRoutine(RefreshElements());
}

Routine TemplateAssetView::RefreshElements() {
    while (true) {
        const Instant now = ServerTimeManager::GetUTC();
        Instant next = Instant::max();
        const auto elements = refreshList; // a copy, since they may set the view up again
        for (const auto& element : elements)
            if (element && now >= element->NextRefreshTime())
                element->Refresh();
        // Asks for the times again, since Refresh may have moved them. At 100, times of 160 and
        // 130 give a wait until 130.
        for (const auto& element : elements)
            if (element && element->NextRefreshTime() > now)
                next = std::min(next, element->NextRefreshTime());
        if (next == Instant::max())
            co_return; // until the view is enabled or set up again
        co_await Until([next] { return ServerTimeManager::GetUTC() >= next; });
    }
}

} // namespace Quarrow::Vexa
