#include "resources/builder/Builder.h"

std::vector<Task> layoutTasks() { return {}; }
