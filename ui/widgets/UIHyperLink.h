// Opens the links of the label on its object in the browser. The link "CustomerSupportUrl" leads to the help pages.
//
//     <Text catchesTouches="true"><![CDATA[Read the <link="https://…">rules</link>.]]></Text> <UIHyperLink/>
#pragma once

#include "app/Names.h"
#include "runtime/controls/Control.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

/// Only web addresses are opened, since the label may show what somebody else has written. Keys lead to a label with
/// links, and open the first one.
class UIHyperLink : public Control {
public:
    void OnPointerClick(PointerEvent& event) override;

private:
    void OnCreate() override;
    void Update() override;
    void Use() override { Open(0); }
    void Open(int link);

    Ref<Text> richTextLabel;
};

} // namespace Quarrow::Vexa
