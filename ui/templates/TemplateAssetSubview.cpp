/*
 * Puts the content of another template prefab inside a template and reports its size to the layout
 * around it. Setup asks the view which prefab takes the place of the id, Show creates it, and the
 * content is then set up with its own template ids. Recycle removes it again, and has to come
 * before a Setup for new content, because Show doesn't remove what is there.
 */
#include "ui/templates/TemplateAssetSubview.h"

#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "runtime/scene/FieldList.h"
#include "ui/templates/TemplateUtilities.h"

namespace Quarrow::Vexa {

const Registered<TemplateAssetSubview, TemplateAssetSubviewList> registeredTemplateAssetSubview;

void TemplateAssetSubview::Fields(FieldList& f) {
    f("templatePrefabId", &TemplateAssetSubview::templatePrefabId)("ignoreLayout", &TemplateAssetSubview::ignoreLayout);
}

void TemplateAssetSubview::Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) {
    const std::string id = view.GetReplacement(templatePrefabId, false).value_or("");
    if (!id.empty())
        Show(id, assetLoader);
    MarkLayoutDirty();
    if (subviewContent)
        subviewContent->Setup(assetLoader, ConfigManager::Active().templatePrefabs.at(id).templateIds, source, false);
}

void TemplateAssetSubview::Show(const std::string& prefabId, const Ref<IAssetLoader>& assetLoader) {
    // Suppose prefab A holds B, and B asks for A again. The inner subview finds A as the shownId
    // of an outer one and throws, where it would otherwise create copies without end.
    for (const auto& subview : Object().GetComponentsInParents<TemplateAssetSubview>())
        if (subview->shownId == prefabId)
            throw VexaException("The template prefab " + prefabId + " would be inside itself");
    const Config::Data& config = ConfigManager::Active();
    const Config::Asset& asset = config.assets.at(config.templatePrefabs.at(prefabId).assetId);
    const auto original = assetLoader->GetAsset<SceneObject>(asset)->GetComponent<TemplateAssetView>();
    subviewContent = Instantiate(original, Object());
    // This must be set before Setup goes on to the content, since subviews inside it look for the
    // id in the check above.
    shownId = prefabId;

    SceneObject& content = subviewContent->Object();
    content.StretchToFill();
    if (content.GetComponents<ILayoutElement>().size() > 2)
        L::WarningFormat("Expected at most 2 ILayoutElement on TemplatePrefab {0}", content.Name());
}

void TemplateAssetSubview::Recycle() {
    shownId.clear();
    // The member is cleared first, so a second call finds nothing to remove.
    if (const auto content = std::exchange(subviewContent, nullptr)) {
        SceneObject& object = content->Object();
        object.SetActive(false); // since it would be active without a parent, even if this view isn't
        object.SetParent(nullptr);
        object.Destroy();
        MarkLayoutDirty();
    }
}

void TemplateAssetSubview::MarkLayoutDirty() const {
    // The size of an outer subview depends on what it holds, so a change here has to reach the
    // whole chain of enclosing subviews and their parents.
    for (const auto& subview : Object().GetComponentsInParents<TemplateAssetSubview>()) {
        SceneObject& object = subview->Object();
        RequestLayout(object);
        if (SceneObject* parent = object.PeekParent())
            RequestLayout(*parent);
    }
}

// Only the first child is measured, so the content has to be that child. Without one, the subview
// takes no space.
LayoutSizes TemplateAssetSubview::Measure(Axis axis) {
    if (Object().ChildCount() == 0)
        return {0, 0, 0};
    const MeasuredSizes content = Layout::Measure(Object().Child(0), axis);
    return {content.min.value, content.preferred.value, content.flexible.value};
}

void TemplateAssetSubviewList::Fields(FieldList& f) {
    f("templatePrefabList", &TemplateAssetSubviewList::templatePrefabList);
}

void TemplateAssetSubviewList::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    view.GetReplacement(templatePrefabList, false);
}

} // namespace Quarrow::Vexa
