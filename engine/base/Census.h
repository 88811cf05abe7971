#pragma once

/// How many objects are alive, on the screen or not: for whoever looks for what piles up. Of the engine thread.
struct Census {
    int nodes = 0;
    int textures = 0;

    bool operator==(const Census&) const = default;
};

inline Census census;
