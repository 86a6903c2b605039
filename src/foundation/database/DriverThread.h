#pragma once

#include <functional>

bool OnMainThread(); // in a program without windows always

// Runs a call of the database driver that may take long, and keeps the windows painted meanwhile: the call runs on a
// second thread. In a program without windows and off the main thread it simply runs. Outside of a transaction,
// `waiting` is called every few hundredths of a second until the driver has answered.
int CallDriver(const std::function<int()> &call, const std::function<void()> &waiting);

// Inside of one, when nothing is served, this tells the user after a second, perhaps of a colleague's transaction that
// holds the record, and once more when the driver has answered.
extern std::function<void(bool waits)> OnTransactionWaits;
