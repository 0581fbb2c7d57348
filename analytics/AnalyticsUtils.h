// The ids and names that reports carry.
#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

namespace Quarrow::Vexa {

class IView;
class UIModel;
struct ZentEventInfo;

namespace AnalyticsUtils {

/// A new GUID.
std::string CreateGenericInstanceId();
std::string CreateZentideInstanceId(const std::string& zentideId, const std::string& playerId);
/// The tournament's id, ":", and the Unix time in seconds at which the lobby of this repetition ends.
std::string CreateZentideId(const ZentEventInfo& eventInfo);

/// The name of the class without a leading "UI" and a trailing "View": "GenericPopup" for UIGenericPopupView.
std::string GetViewNameFromType(const std::type_info& type);
std::string GetViewNameFromType(std::string_view typeName);
/// The same of the model's asset id.
std::string GetViewNameFromModel(const UIModel& model);
/// The same of the view's own class; "<NullView>" for none.
std::string GetViewName(const IView* view);

} // namespace AnalyticsUtils
} // namespace Quarrow::Vexa
