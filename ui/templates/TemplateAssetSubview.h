// A place in a templated view for another templated view, which the configuration chooses among its templatePrefabs:
//
//     <Object name="Tip"> <TemplateAssetSubview templatePrefabId="{inbox.kind.tip}"/> </Object>
//
// The screen names the other view's template, and the sprites in it, among the assets that it loads.
#pragma once

#include "runtime/canvas/LayoutComponent.h"
#include "ui/templates/TemplateAssetView.h"

namespace Quarrow::Vexa {

/// In a layout, it asks for the room that its content wants. A LayoutElement beside it has priority.
class TemplateAssetSubview : public LayoutComponent,
                             public ILayoutElement,
                             public ITemplateAssetElement,
                             public ITemplateAssetElementRecycler {
public:
    static void Fields(FieldList& f);

    /// Shows nothing for an empty id. Throws when the view would be inside itself.
    void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) override;
    void Recycle() override;

    LayoutSizes Measure(Axis axis) override;
    bool IgnoresLayout() const override { return ignoreLayout; }

private:
    void Show(const std::string& prefabId, const Ref<IAssetLoader>& assetLoader);
    /// Also for the subviews around this one, whose sizes depend on it.
    void MarkLayoutDirty() const;

    TemplateSetting templatePrefabId;
    bool ignoreLayout = false;
    std::string shownId; // empty while there is no content
    Ref<TemplateAssetView> subviewContent;
};

/// Stands for a list of nested views. There is no way yet to write such a list, so it creates none.
class TemplateAssetSubviewList : public Component, public ITemplateAssetElement, public ITemplateAssetElementRecycler {
public:
    static void Fields(FieldList& f);
    /// Throws for an unknown symbol, as every element does.
    void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) override;
    void Recycle() override {}

private:
    TemplateSetting templatePrefabList;
};

} // namespace Quarrow::Vexa
