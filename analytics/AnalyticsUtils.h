// Makes the ids and names that analytics reports contain.
#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

namespace Quarrow::Vexa {

class IView;
class UIModel;
struct ZentEventInfo;

namespace AnalyticsUtils {

/// Rounds a time in seconds for a report. Halves go to the even neighbour.
double ToHundredths(double seconds);

/// A new GUID.
std::string CreateGenericInstanceId();
std::string CreateZentideInstanceId(const std::string& zentideId, const std::string& playerId);
/// The tournament's id, ":", and the Unix time in seconds at which its lobby closes this time.
std::string CreateZentideId(const ZentEventInfo& eventInfo);

/// The name of the class without a leading "UI" and a trailing "View": "GenericPopup" for UIGenericPopupView.
std::string GetViewNameFromType(const std::type_info& type);
std::string GetViewNameFromType(std::string_view typeName);
/// The same for the model's asset id.
std::string GetViewNameFromModel(const UIModel& model);
/// The same for the view's own class, or "<NullView>" for null.
std::string GetViewName(const IView* view);

} // namespace AnalyticsUtils
} // namespace Quarrow::Vexa
