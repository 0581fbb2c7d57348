// A view whose wording, pictures and parts are chosen by the configuration: a message, a row of a leaderboard, a prize.
// It is the component on the root of a template. The elements below it (TemplateElements.h) have settings, and each of
// these is either a plain value or the name of a symbol in braces:
//
//     <Object name="InboxPreview" size="288 60">
//       <TemplateInboxMessageView/>
//       <Object name="Title"> <Text richText="false">{inbox.message.title}</Text> <TemplateAssetText/> </Object>
//       <Object name="Dot"> <Image/> <TemplateAssetVisibilityFlag flag="{inbox.message.unread}"/> </Object>
#pragma once

#include "app/views/loading/IAssetLoader.h"
#include "base/Instant.h"
#include "runtime/scene/SceneObject.h"

#include <map>
#include <optional>

namespace VEXA::Config {
enum class TemplateSymbolType : std::int32_t;
}

namespace Quarrow::Vexa {

/// What an element is set to. It may also be unset, which isn't the same as empty.
using TemplateSetting = std::optional<std::string>;

/// Tells elements what their settings stand for.
class TemplateSource {
public:
    /// Returns a plain value unchanged. Throws for an unknown symbol. `isString` says that the player will read it, so
    /// that it is translated.
    virtual TemplateSetting GetReplacement(const TemplateSetting& objectId, bool isString) = 0;

protected:
    ~TemplateSource() = default;
};

class ITemplateAssetElement {
public:
    /// The loader holds the assets that the screen has loaded for the view. The source is the component that owns the
    /// content, for nested views.
    virtual void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) = 0;

protected:
    ~ITemplateAssetElement() = default;
};

/// An element that creates objects, and removes them before the view is set up again.
class ITemplateAssetElementRecycler {
public:
    virtual void Recycle() = 0;

protected:
    ~ITemplateAssetElementRecycler() = default;
};

/// An element that changes at times of the server's clock.
class ITemplateAssetElementRefresh {
public:
    virtual Instant NextRefreshTime() const = 0;
    virtual void Refresh() = 0;

protected:
    ~ITemplateAssetElementRefresh() = default;
};

/// It may be set up any number of times.
class TemplateAssetView : public Component, public TemplateSource {
public:
    /// What a symbol stands for, and the configured template that says so. There is none for an implicit symbol, whose
    /// value the view computes.
    struct Replacement {
        Replacement() = default;
        Replacement(std::string text, std::string templateId = {})
            : text(std::move(text)), templateId(std::move(templateId)) {}

        std::string text, templateId;
    };
    using Replacements = std::map<std::string, Replacement, std::less<>>;
    using AddImplicit = std::function<void(Config::TemplateSymbolType type, const std::string& symbolId)>;

    /// Of two templates that have the same symbol, the later one counts. Only a top view refreshes its elements, and
    /// those of the views in it. Throws when an element can't be set up; the elements after it stay as they were.
    virtual void Setup(Ref<IAssetLoader> loader, const std::vector<std::string>& withTemplates,
                       Ref<Component> sourceOverride, bool isTopView);
    TemplateSetting GetReplacement(const TemplateSetting& objectId, bool isString) override;

    /// Names the symbols that the view has besides those of its templates.
    virtual void PromiseImplicits(const AddImplicit& /*addImplicit*/) const {}
    const std::string& AnalyticsInfo() const { return analyticsInfo; }

protected:
    /// Adds the implicit symbols. They take the place of configured ones. A flag is off when its text is empty. Texts
    /// may have tags, so whatever a player wrote goes through RichText::Escape, or to a label without rich text.
    virtual void DeliverImplicits(Replacements& /*replacements*/) {}

    void OnEnable() override { RestartRefreshing(); }

    std::string analyticsInfo;

private:
    void InitReplacements(const std::vector<std::string>& templateIds);
    void RestartRefreshing();
    Routine RefreshElements();

    Replacements replacements;
    std::vector<Ref<ITemplateAssetElementRefresh>> refreshList;
    RoutineHandle refreshing;
};

/// An element that works with the model itself. Only a TemplateModelView of the same model reaches it.
template <class T>
class TemplateAssetElement : public Component {
public:
    virtual void Setup(const T* model, Ref<IAssetLoader> loader, TemplateSource& view) = 0;
};

/// A view that gets some of its symbols from a model, such as a message. It is always a top view.
template <class T>
class TemplateModelView : public TemplateAssetView {
public:
    using TemplateAssetView::Setup;
    virtual void Setup(const T* model, Ref<IAssetLoader> loader, const std::vector<std::string>& withTemplates) {
        info = model ? std::optional(*model) : std::nullopt;
        Setup(loader, withTemplates, nullptr, true);
        for (const auto& element :
             Object().template GetComponentsInChildren<TemplateAssetElement<T>>(Inactive::Include))
            element->Setup(info ? &*info : nullptr, loader, *this);
    }

    /// Null while the view shows nothing.
    const T* Info() const { return info ? &*info : nullptr; }

private:
    std::optional<T> info;
};

} // namespace Quarrow::Vexa
