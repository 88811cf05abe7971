#pragma once

#include <string_view>

namespace Utility {
class CAlertPopupLayer;
enum class EAlertType : int;
}  // namespace Utility
struct Standing;

// What the rankings of the plunder and of the time crevice share beside their list.
namespace PVPLayer {

/// How far down he stands among those who are counted in per cents. No number when nobody is.
double percentOf(const Standing& standing);

/// On the war office.
Utility::CAlertPopupLayer* showOfficeAlert(Utility::EAlertType type, std::string_view messageKey, int z);

}  // namespace PVPLayer
