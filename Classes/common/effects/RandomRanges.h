#pragma once

// Random numbers for effects.

/// From `min` up to but not including `max`.
float fgRangeRand(float min, float max);
/// Up to `spread` away from the centre, in ten thousandths. Without a spread nothing is drawn.
float randf(float centre, float spread);
