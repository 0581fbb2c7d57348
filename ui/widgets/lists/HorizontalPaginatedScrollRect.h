// A carousel in which each child of the scroll view's content is a page. See PaginatedScrollRect.h.
#pragma once

#include "ui/widgets/lists/PaginatedScrollRect.h"

namespace Quarrow::Vexa {

class HorizontalPaginatedScrollRect : public PaginatedScrollRect {
protected:
    int PageCount() const override;
};

} // namespace Quarrow::Vexa
