#pragma once

class GameSession;

/// Teaches the session's scripts the commands that know this game and its servers.
void addGameCommands(GameSession& session);
