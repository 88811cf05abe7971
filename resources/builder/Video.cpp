#include "resources/builder/Builder.h"

std::vector<Task> videoTasks() { return {}; }
