#pragma once

#include <functional>

bool OnMainThread(); // in a program without windows always

// Runs a call of the database driver that may take long, and keeps the windows painted meanwhile: the call runs on a
// second thread. In a program without windows, off the main thread and inside a transaction, when nothing is served, it
// simply runs. `waiting` is called every few hundredths of a second until the driver has answered.
int CallDriver(const std::function<int()> &call, const std::function<void()> &waiting);
