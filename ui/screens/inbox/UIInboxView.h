// The view of the inbox: a list with a row for each message.
#pragma once

#include "app/pools/UIObjectPool.h"
#include "app/views/UIView.h"
#include "protocol/profile.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"
#include "ui/widgets/lists/TableRect.h"

namespace Quarrow::Vexa {

class UIBaseTransition;
class IAssetLoader;
class TemplateAssetLoader;

/// Shows the messages as they were at the last StartSetup or RefreshView. Those whose display isn't configured are left
/// out.
class UIInboxView : public UIView, public ITableDataSource {
public:
    using Messages = std::vector<Profile::InboxMessage>;

    Event<> OnClickBack;
    Event<const Profile::InboxMessage&> OnClickMessagePreview;
    Event<const Messages&> OnClickBulkRead;

    static void Fields(FieldList& f);

    /// Takes the messages from the profile. The loader has the assets of all configured displays.
    void StartSetup(Ref<IAssetLoader> loader);
    /// Fills the list and brings it in.
    void FinishSetup();
    /// Loads what the present messages need, and then shows these.
    Routine RefreshView();
    void Teardown();

private:
    void Initialize() override;
    void OnDestroy() override { RecyclePools(); }

    void RefreshMessages();
    void SetupReadAllButton();
    void SetupViewContent();
    void ReloadAssets(const Messages& messagesToDisplay);
    void AddPools();
    void RemoveUnusedPools();
    void RecyclePools();
    /// Null for a message whose display isn't configured any more.
    UIObjectPool* PoolOf(int index);

    int NumberOfSections(TableRect&) override { return 1; }
    int NumberOfItems(TableRect&, int) override { return int(messages.size()); }
    Vector2 SizeForItem(TableRect& table, int section, int index) override;
    Ref<SceneObject> Item(TableRect& table, int section, int index) override;
    void RecycleItem(TableRect& table, int section, int index, Ref<SceneObject> row) override;

    Ref<UIBaseTransition> tableAnimTransition;
    Ref<TableRect> tableRect;
    Ref<SceneObject> emptyInboxContainer;
    Ref<Text> headerText;
    Ref<Button> backButton;
    Ref<SceneObject> bulkReadButtonActive, bulkReadButtonInactive; // the first holds the button

    Ref<IAssetLoader> assetLoader;
    std::shared_ptr<TemplateAssetLoader> assetReloader;
    std::string headerFormat;
    Messages messages;
    std::map<std::string, UIObjectPool> previewMessagePools; // by the id of the rows' template
    float itemWidth = 0;
    bool keepsPlace = false; // whether the list opens as far down as it was left, as after a message
};

} // namespace Quarrow::Vexa
