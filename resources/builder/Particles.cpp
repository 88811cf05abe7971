#include "resources/builder/Builder.h"

std::vector<Task> particleTasks() { return {}; }
