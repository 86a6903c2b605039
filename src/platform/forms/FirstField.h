#pragma once

class QWidget;

// Where typing begins: the first control on a place that the tab key reaches and that takes a text or a choice. None
// while there is no such control, or while it can't be seen.
QWidget *FirstField(const QWidget &place);
