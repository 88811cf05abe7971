#pragma once

/// What to do with a sound: battles keep theirs ready.
enum class SoundUse : int { Play = 0, Preload = 1, Release = 2 };
