#pragma once

class GameSession;

/// What a script needs to be led by the tutorial.
void addTutorialCommands(GameSession& session);
