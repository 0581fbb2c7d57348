// Fills the templates of an inbox message, both the row in the list and the full message. The .cpp file lists the
// symbols that it has for them.
#pragma once

#include "protocol/profile.h"
#include "ui/templates/TemplateAssetView.h"

namespace Quarrow::Vexa {

class TemplateInboxMessageView : public TemplateModelView<Profile::InboxMessage> {
public:
    static const Config::LocalizedString MESSAGE_TODAY, MESSAGE_ONE_DAY_AGO, MESSAGE_DAYS_AGO_FORMAT;

    /// "Today", "Yesterday" or "3 days ago". Empty for a message without a time.
    static std::string GetDateAgeText(const Profile::InboxMessage& message);

    void PromiseImplicits(const AddImplicit& addImplicit) const override;

protected:
    void DeliverImplicits(Replacements& replacements) override;
};

} // namespace Quarrow::Vexa
