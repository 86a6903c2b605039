#pragma once

class QLineEdit;
class QPlainTextEdit;
class QPoint;

// The menu of a text box, at a place of the screen: Cut, Copy, Paste, Delete, Select All and, for users who may, Check
// Spelling.
void ShowEditMenu(QLineEdit *box, const QPoint &position);
void ShowEditMenu(QPlainTextEdit *box, const QPoint &position);
