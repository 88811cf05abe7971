#include "resources/builder/Builder.h"

std::vector<Task> soundTasks() { return {}; }
