#pragma once

/// Carries on the tutorial step or guide that plays inside the running battle: the battle is held, the aide talks, and
/// it goes on. To be called in every frame, and when a talk has ended. Does nothing outside a battle.
void advanceBattleLesson();
