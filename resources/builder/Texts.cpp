#include "resources/builder/Builder.h"

std::vector<Task> textTasks() { return {}; }
