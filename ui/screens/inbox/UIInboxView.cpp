/*
 * Turns the inbox messages of the profile into rows of a table. StartSetup takes a copy of the
 * messages and sets the header, FinishSetup makes the pools and reloads the table, and the table
 * then calls back for sizes and rows by index. An index in the table is an index into this copy,
 * and a row comes from the pool of its preview asset, so the pools have to exist before a reload.
 * RefreshView goes the same way again with freshly loaded assets, and Teardown detaches the table
 * before it drops the pools.
 */
#include "ui/screens/inbox/UIInboxView.h"

#include "app/profile/ProfileManager.h"
#include "app/util/Util.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "app/views/loading/ViewAssets.h"
#include "app/views/transitions/UIBaseTransition.h"
#include "backend/ConfigManager.h"
#include "ui/screens/inbox/InboxDisplays.h"
#include "ui/screens/inbox/TemplateInboxMessageView.h"
#include "ui/widgets/lists/SpawnRow.h"

#include <set>

namespace Quarrow::Vexa {

namespace {

const Registered<UIInboxView> registeredUIInboxView;

UIInboxView::Messages MessagesOfPlayer() {
    UIInboxView::Messages messages = ProfileManager::Player()->inboxMessages;
    // Works on the copy, so the profile keeps the messages that have no display.
    std::erase_if(messages, std::not_fn(DisplayOf));
    return messages;
}

} // namespace

void UIInboxView::Fields(FieldList& f) {
    using View = UIInboxView;
    f("tableAnimTransition", &View::tableAnimTransition)("tableRect", &View::tableRect);
    f("emptyInboxContainer", &View::emptyInboxContainer)("headerText", &View::headerText);
    f("backButton", &View::backButton)("bulkReadButtonActive", &View::bulkReadButtonActive);
    f("bulkReadButtonInactive", &View::bulkReadButtonInactive);
}

void UIInboxView::Initialize() {
    Relay(backButton, OnClickBack);
    // The button's object may be inactive at this time, hence the wider search. The handler reads
    // the list when it is pressed and so sends the messages shown then, also those already read.
    if (const auto button = bulkReadButtonActive->GetComponentInChildren<Button>(Inactive::Include))
        button->OnClick.Add(this, [this] { OnClickBulkRead(messages); });
    // Kept because RefreshMessages writes the finished text over it.
    headerFormat = headerText->Content();
    tableAnimTransition->Initialize();
}

void UIInboxView::StartSetup(Ref<IAssetLoader> loader) {
    assetLoader = loader;
    RefreshMessages();
}

void UIInboxView::RefreshMessages() {
    messages = MessagesOfPlayer();
    headerText->SetContent(Util::Format(headerFormat, messages.size()));
    SetupReadAllButton();
}

void UIInboxView::SetupReadAllButton() {
    // One message has to be both unread and bulk readable. With an unread one that isn't bulk
    // readable and a bulk readable one that is read, the inactive button shows, as it does for an
    // empty inbox.
    const bool canReadAll =
        std::ranges::any_of(messages, [](const auto& message) { return message.unread && message.bulkReadable; });
    bulkReadButtonActive->SetActive(canReadAll);
    bulkReadButtonInactive->SetActive(!canReadAll);
}

void UIInboxView::FinishSetup() {
    // Whatever happens, the player must be able to leave.
    Guarded("the list of messages", [this] { SetupViewContent(); });
    tableAnimTransition->PlayTransition(TransitionType::In, {});
}

void UIInboxView::SetupViewContent() {
    tableRect->Object().SetActive(!messages.empty());
    emptyInboxContainer->SetActive(messages.empty());
    if (messages.empty())
        return;
    AddPools();
    const auto guide = tableRect->Object().GetComponent<TableRectMarginsGuide>();
    // With a content 1000 wide and margins of 20 and 30, rows are 950 wide. SizeForItem hands this
    // out, so it is set before the reload.
    itemWidth = tableRect->content->Size().x - guide->leftMargin - guide->rightMargin;
    tableRect->dataSource = Ref(this);
    tableRect->SetFromMarginsGuide(*guide);
    tableRect->ReloadData();
    // The flag is used up here: the next opening starts at the top again unless something sets it
    // anew.
    if (!std::exchange(keepsPlace, false))
        tableRect->SetNormalizedPosition(Vertical, 1);
    tableRect->ReloadUI();
}

Routine UIInboxView::RefreshView() {
    // Until the assets are there, the list stays as it is.
    const std::shared_ptr<TemplateAssetLoader> previous = assetReloader;
    // The messages are read here to know what to load, and once more after the wait, since the
    // profile may have changed meanwhile. The old loader stays in the local variable, as the
    // member is overwritten, and is released as the last step.
    ReloadAssets(MessagesOfPlayer());
    co_await assetReloader->WaitForLoad();
    assetLoader = assetReloader.get();
    RefreshMessages();
    // A refresh under the player's eyes must not throw the list back to the top.
    keepsPlace = true;
    SetupViewContent();
    RemoveUnusedPools();
    if (previous)
        previous->ReleaseAll();
}

void UIInboxView::ReloadAssets(const Messages& messagesToDisplay) {
    ViewAssets assets;
    std::set<std::string> ids;
    // Messages with the displays A, A and B add the assets of A and B once each. The display is
    // used without a check for null, so the list has to come from MessagesOfPlayer.
    for (const Profile::InboxMessage& message : messagesToDisplay)
        if (ids.insert(message.inboxDisplayId).second)
            AddPreviewAssets(*DisplayOf(message), assets);
    assetReloader = std::make_shared<TemplateAssetLoader>(assets.AssetIds, assets.Prefetches);
}

void UIInboxView::Teardown() {
    // Goes first, so that the table can't ask for rows whose pools are gone. Only the loader made
    // by a refresh is released here, not the one given to StartSetup.
    tableRect->dataSource = nullptr;
    emptyInboxContainer->SetActive(false);
    RecyclePools();
    if (const auto loader = std::exchange(assetReloader, nullptr))
        loader->ReleaseAll();
}

// The rows

void UIInboxView::AddPools() {
    for (const Profile::InboxMessage& message : messages) {
        const Config::InboxDisplay* display = DisplayOf(message);
        // Displays that share a preview asset share a pool, and a pool from an earlier setup is
        // kept.
        if (!display || previewMessagePools.contains(display->previewAssetId))
            continue;
        // Without a pool, messages of this kind are left out, and all others are shown.
        Guarded("the rows for a kind of message", [&] {
            const Config::Asset& asset = ConfigManager::Active().assets.at(display->previewAssetId);
            previewMessagePools.try_emplace(display->previewAssetId, assetLoader->GetAsset<SceneObject>(asset), 3,
                                            tableRect->Object(), Object(), true);
        });
    }
}

void UIInboxView::RemoveUnusedPools() {
    std::set<std::string> used;
    for (const Profile::InboxMessage& message : messages)
        if (const Config::InboxDisplay* display = DisplayOf(message))
            used.insert(display->previewAssetId);
    for (auto& [id, pool] : previewMessagePools)
        if (!used.contains(id))
            pool.Reset();
    std::erase_if(previewMessagePools, [&](const auto& entry) { return !used.contains(entry.first); });
}

void UIInboxView::RecyclePools() {
    for (auto& [id, pool] : previewMessagePools)
        pool.Reset();
    previewMessagePools.clear();
}

UIObjectPool* UIInboxView::PoolOf(int index) {
    // The display is looked up again, as the configuration may have changed since the messages
    // were taken. The result points into a map, where adding other pools doesn't move it.
    const Config::InboxDisplay* display = DisplayOf(messages[std::size_t(index)]);
    const auto found = display ? previewMessagePools.find(display->previewAssetId) : previewMessagePools.end();
    return found == previewMessagePools.end() ? nullptr : &found->second;
}

Vector2 UIInboxView::SizeForItem(TableRect&, int, int index) {
    const UIObjectPool* pool = PoolOf(index);
    // A message without a pool keeps its index but takes no height, so the indices of the others
    // still fit.
    return {itemWidth, pool ? pool->ReferenceObject()->Size().y : 0};
}

Ref<SceneObject> UIInboxView::Item(TableRect&, int, int index) {
    UIObjectPool* pool = PoolOf(index);
    if (!pool)
        return nullptr;
    return SpawnRow(*pool, [&](SceneObject& row) {
        const Profile::InboxMessage& message = messages[std::size_t(index)];
        if (const auto view = row.GetComponent<TemplateInboxMessageView>())
            view->Setup(&message, assetLoader, DisplayOf(message)->previewTemplateIds);
        // The handler holds its own copy of the message, because a refresh replaces the list. The
        // flag is set before the event, which may lead away from this view.
        if (const auto button = row.GetComponent<Button>())
            button->OnClick.Add(this, [this, message] {
                keepsPlace = true;
                OnClickMessagePreview(message);
            });
    });
}

void UIInboxView::RecycleItem(TableRect&, int, int, Ref<SceneObject> row) {
    // Rows are used again for other messages. A handler left behind would open the old message as
    // well.
    if (const auto button = row->GetComponent<Button>())
        button->OnClick.Clear();
    row->GetComponent<UIPoolableObject>()->Destroy();
}

} // namespace Quarrow::Vexa
