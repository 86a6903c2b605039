#pragma once

class QLineEdit;
class QPlainTextEdit;
class TJexPopupMenu;

// The menu of a text box: Cut, Copy, Paste, Delete, Select All and, for users who may, Check Spelling. It belongs to
// the box.
TJexPopupMenu *MakeEditMenu(QLineEdit *box);
TJexPopupMenu *MakeEditMenu(QPlainTextEdit *box);
