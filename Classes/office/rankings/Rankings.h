#pragma once

struct Standing;

// What the rankings of the plunder and of the time crevice share beside their list.
namespace PVPLayer {

/// How far down he stands among those who are counted in per cents. No number when nobody is.
double percentOf(const Standing& standing);

}  // namespace PVPLayer
