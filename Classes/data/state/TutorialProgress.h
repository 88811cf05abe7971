#pragma once

class CGlobalData;

/// For one who skips to a step of the tutorial: the level, experience and stages that the way there would have brought.
void catchUpWithTutorial(CGlobalData& game, int step);
