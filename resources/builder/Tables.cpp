#include "resources/builder/Builder.h"

std::vector<Task> tableTasks() { return {}; }
