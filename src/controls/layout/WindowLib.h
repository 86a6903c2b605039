#pragma once

#include "platform/forms/Form.h"

#include <QList>
#include <QStringList>

class QButtonGroup;
class QListWidget;
class TPageControl;
class TStringGrid;
class TTabSheet;

// What every screen does with its controls: bring one into view, switch many on and off, wait.

// ---- Focus

void SetControlFocus(QWidget *control);          // brings the pages around it to the front first
bool ControlIsInvisible(const QWidget *control); // hidden, in something hidden, or on a page whose tab is hidden

// ---- Switching off and on

// Every control inside the container; labels, frames and pages keep their look. With tags only the controls of those
// tags; controls of an ignored tag stay as they are with all that is in them. The focus comes back with the controls.
void EnableDisableControls(QWidget *container, bool enable, const QList<int> &tags = {},
                           const QList<int> &ignored = {});
void DisableControlWithHint(QWidget *control, const QString &hint);

// The hourglass; each push needs its pop. (Where a block of code is meant, a WaitCursor does it by itself.)
void PushCursor();
void PopCursor();
void PushCursorDisable(QWidget *container, const QList<int> &tags = {}, const QList<int> &ignored = {});
void PopCursorEnable(QWidget *container, const QList<int> &tags = {}, const QList<int> &ignored = {});

// ---- Captions and hints

void BlankDashCaptions(const ComponentOwner *form); // labels that begin with "-" show nothing

// ---- Pages

TTabSheet *AdvOfficePageByName(const TPageControl *pages, const QString &caption); // fails when there is none

// ---- Windows

template <class T> T *FindForm() // the first open form of a class
{
    for (TForm *form : OpenForms())
        if (auto *found = dynamic_cast<T *>(form))
            return found;
    return nullptr;
}

// ---- Questions and waiting

bool RefreshPrompt(); // true when changes may be discarded
