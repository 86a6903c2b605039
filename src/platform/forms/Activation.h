#pragma once

class QWidget;

// Brings a window forward and waits for the window system, which takes its time. Until then none of its fields is told
// that it loses the focus, and what was typed last would be saved unchecked.
void ActivateNow(QWidget *window);
