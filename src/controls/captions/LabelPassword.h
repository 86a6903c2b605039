#pragma once

#include <QString>

class Page;
class TForm;
class TJexDatabase;

// Gives a screen its own captions back, once the password of the user's label group was typed.
void ResetChangedLabelsWithPassword(TForm *form);
// The form's title at the head of its page: a click on it does the same.
void DesignTitle(Page &page, TForm &form);

// Protects a label group (DEFAULT: an empty name) in place of what protected it before. The server keeps a hash.
void StoreLabelPassword(TJexDatabase &database, const QString &group, const QString &password);
