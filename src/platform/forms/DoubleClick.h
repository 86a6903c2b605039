#pragma once
#include <functional>

class QWidget;

// Runs the work at a double click on a label or a picture, which have no signal for it.
void OnDoubleClick(QWidget *control, std::function<void()> work);
