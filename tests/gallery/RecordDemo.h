// The configuration of the page "Templates".
#pragma once

#include "server/LocalServer.h"

namespace Quarrow::Gallery {

/// Adds the page's templates to the configuration, and has the server send the bundle with its templated views.
void OfferRecordTemplates(Local::LocalServer& server);

} // namespace Quarrow::Gallery
