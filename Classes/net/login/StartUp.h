#pragma once

enum class Command : int;

/// Moves the title's gauge while the player's state is loaded.
void setRecvLoadingPercent(Command answered);
/// The last reply of the start-up has come: the village may be loaded. Only the first call after a login counts.
void finishStartUp();
