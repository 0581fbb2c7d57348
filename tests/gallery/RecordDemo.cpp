// The components of the page "Templates": a card that shows any record, and the buttons that set it up.
#include "tests/gallery/RecordDemo.h"

#include "app/views/loading/TemplateAssetLoader.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "config/LocalizedText.h"
#include "protocol/TemplateDictionaryBuilder.h"
#include "runtime/content/AssetBundle.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/format/Format.h"
#include "tests/gallery/ContentServer.h"
#include "tests/support/Bundles.h"
#include "ui/templates/TemplateAssetView.h"

namespace Quarrow::Gallery {

namespace {

using namespace Vexa;
using Symbols = std::vector<Config::TemplateReplacement>;
using Symbol = Config::TemplateSymbolType;

// Shows a prize on a card built from layered templates, and lets buttons change the prize, the
// look, the badge and the tip. OfferRecordTemplates puts the templates, the asset entries and a
// zipped bundle into a local server. RecordDemo then waits for the configuration and for its
// loader before it makes the card. Each button stores its choice and runs the same SetUp, which
// does nothing until the card exists. The fields of the record reach the templates as symbols
// named by their paths.
std::string InThreeDays() {
    using namespace std::chrono;
    return std::to_string(duration_cast<milliseconds>((Time::DeviceUtc() + days(3)).time_since_epoch()).count());
}

// record-card names the symbols of the whole card, and the looks repeat just those that they
// change: cup-look has two of them, season-look four.
void AddTemplates(Config::Data& data) {
    data.templates["record-card"] = Symbols{{"card.kind", "Prize"},
                                            {"card.stamp", ""},
                                            {"card.currency", "cash"},
                                            {"card.ends", InThreeDays()},
                                            {"card.ends.format", "Ends in {0}"},
                                            {"card.new", ""},
                                            {"card.tip", ""},
                                            {"card.tips", ""}};
    data.templates["cup-look"] = Symbols{{"card.kind", "Cup prize"}, {"card.stamp", "inbox/cup"}};
    data.templates["season-look"] = Symbols{{"card.kind", "Season prize"},
                                            {"card.stamp", "inbox/news"},
                                            {"card.currency", "points"},
                                            {"card.ends.format", "Season ends in {0}"}};
    data.templates["with-badge"] = Symbols{{"card.new", "YES"}};
    // The value is itself the name of a template, so it must match the keys "record-tip" below.
    data.templates["with-tip"] = Symbols{{"card.tip", "record-tip"}};
    data.templates["record-tip"] =
        Symbols{{"tip.currency", "points"},
                {"tip.text", "This is a view of its own, with its own templates. The card makes room for it."}};
    data.templatePrefabs["record-tip"] = {"record-tip", "RecordTip", std::vector<std::string>{"record-tip"}};
}

/// Each value of the record is a symbol, whose name is the path to the field.
template <class Record>
class RecordView : public TemplateModelView<Record> {
protected:
    // The record writes itself into a dictionary through the builder, and the overloads of TextOf
    // turn each value into text. A type that the dictionary's variant can hold needs an overload
    // that fits without doubt, or this does not compile.
    void DeliverImplicits(TemplateAssetView::Replacements& replacements) override {
        VEXA::TemplateDictionaryBuilder::Dictionary values;
        VEXA::TemplateDictionaryBuilder builder(values);
        // The base class depends on the template parameter, so a plain Info() would not be looked
        // up there.
        this->Info()->Write(builder);
        for (const auto& [path, value] : values)
            replacements[path] = std::visit([](const auto& v) { return TextOf(v); }, value);
    }

    static std::string TextOf(const std::string& text) { return text; }
    static std::string TextOf(const Config::LocalizedString& text) { return Config::LocalizedValue(text); }
    static std::string TextOf(bool flag) { return flag ? "True" : ""; }
    // The cast selects the overload for double. Without it, the call would choose this same
    // overload again and never end.
    static std::string TextOf(std::int8_t number) { return TextOf(double(number)); }
    static std::string TextOf(double number) { return Format("{0:N0}", number); }
};

class PrizeRecordView : public RecordView<Config::PrizeDraw> {
    /// The dictionary has only the keys of labels, but these also have texts of their own.
    void DeliverImplicits(Replacements& replacements) override {
        // This goes first, so that the two texts below replace the keys it wrote under the same
        // paths.
        RecordView::DeliverImplicits(replacements);
        replacements["nameLabel"] = Config::LocalizedValue(Info()->nameLabel);
        replacements["objectiveLabel"] = Config::LocalizedValue(Info()->objectiveLabel);
    }
};

class RecordDemo : public Component {
public:
    static void Fields(FieldList& f) {
        f("prize", &RecordDemo::prize)("look", &RecordDemo::look);
        f.Operation("ShowPrize", &RecordDemo::ShowPrize).Operation("ShowLook", &RecordDemo::ShowLook);
        f.Operation("SwitchBadge", &RecordDemo::SwitchBadge).Operation("SwitchTip", &RecordDemo::SwitchTip);
    }

private:
    void OnStart() override { StartRoutine(Load()); }

    // The configuration has to be there before the loader starts, since it lists the assets and
    // the bundle they come from.
    Routine Load() {
        co_await ContentServer::LoadConfig();
        // Besides the card itself, this names the tip's prefab and the two stamps, which appear
        // only as values inside the templates.
        loader.emplace("RecordCard", TemplateAssetLoader::Prefetches{{Symbol::Prefab, "RecordTip"},
                                                                     {Symbol::Sprite, "inbox/cup"},
                                                                     {Symbol::Sprite, "inbox/news"}});
        co_await loader->WaitForLoad();
        // Setting card is what opens the way through SetUp, so the loader is in place whenever
        // SetUp uses it.
        card = Instantiate(loader->GetAssetById<SceneObject>("RecordCard")->GetComponent<PrizeRecordView>(), Object());
        SetUp();
    }

    void ShowPrize(const std::string& id) {
        prize = id;
        SetUp();
    }
    void ShowLook(const std::string& id) {
        look = id;
        SetUp();
    }
    void SwitchBadge(bool on) {
        hasBadge = on;
        SetUp();
    }
    void SwitchTip(bool on) {
        hasTip = on;
        SetUp();
    }

    void SetUp() {
        // A button may be pressed while Load is still waiting. Its choice stays in the fields, and
        // the call at the end of Load shows it.
        if (!card)
            return;
        // The list goes from general to special. With the look "season-look" and both switches on,
        // it is record-card, season-look, with-badge, with-tip.
        std::vector<std::string> templates{"record-card", look};
        if (hasBadge)
            templates.emplace_back("with-badge");
        if (hasTip)
            templates.emplace_back("with-tip");
        card->Setup(&ConfigManager::Active().prizeDraws.at(prize), *loader, templates);
    }

    std::string prize, look;
    bool hasBadge = true, hasTip = true;
    std::optional<TemplateAssetLoader> loader;
    Ref<PrizeRecordView> card;
};

const Registered<PrizeRecordView, RecordDemo> registeredRecordDemo;

} // namespace

void OfferRecordTemplates(Local::LocalServer& server) {
    std::map<std::string, std::string> files;
    for (const char* name : {"RecordCard", "RecordTip"})
        files[AssetBundle::Place(name) + ".xml"] = std::string("<Object template='gallery/") + name + "'/>";
    // The zip is made once, because the checksum and the size in the configuration must describe
    // the very bytes that the server sends.
    const std::string bundle = Testing::Zip(files);
    server.ChangeConfig([&](Config::Data& data) {
        AddTemplates(data);
        data.androidBundles["gallery"] = {"gallery", "gallery.bin", Testing::CrcOf(bundle), {}, int(bundle.size())};
        for (const char* name : {"RecordCard", "RecordTip"})
            data.assets[name] = {name, "gallery", name, Config::AssetType::Prefab};
    });
    // The reply is made after this function has returned, so the lambda keeps its own copy of the
    // bundle.
    server.Inject(Local::Fault::Change([bundle](Local::Reply& reply) { reply = {200, {}, bundle}; }),
                  {"/bundles/android/gallery.bin"});
}

} // namespace Quarrow::Gallery
