#pragma once

// Talks that explain a battle: those of the tutorial, and a guide at some stages when they are first played.

/// Starts the guide of the battle that is about to open, if it has one and no tutorial is running.
void startStageGuide();
/// The same for a stage that has just been won. Answers whether one has started.
bool startGuideAfterStage();
/// Whether this step of the tutorial goes on inside a battle.
bool isBattleTutorial(int step);
