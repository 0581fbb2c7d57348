// A label whose authored text has placeholders, which can be filled again and again.
#pragma once

#include "app/util/FormattedText.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class FormattedTMPText : public FormattedText {
public:
    FormattedTMPText() = default;
    /// The label's current text becomes the template.
    explicit FormattedTMPText(Ref<Text> label, std::vector<std::string> keys = {})
        : FormattedText(label->Content(), std::move(keys)), label(std::move(label)) {}

    const Ref<Text>& TMPText() const { return label; }
    template <class... Values>
    void SetText(const Values&... parameters) const {
        label->SetContent(GetText(parameters...));
    }

private:
    Ref<Text> label;
};

} // namespace Quarrow::Vexa
