#include "platform/forms/FirstField.h"

#include <QAbstractButton>
#include <QTabBar>

QWidget *FirstField(const QWidget &place)
{
    for (QWidget *next = place.nextInFocusChain(); next != &place; next = next->nextInFocusChain()) {
        const QWidget *box = next;
        while (box->focusProxy())
            box = box->focusProxy();
        if (next->focusPolicy() & Qt::TabFocus && place.isAncestorOf(next) && box->isEnabled() && box->isVisible() &&
            !qobject_cast<const QAbstractButton *>(box) && !qobject_cast<const QTabBar *>(box))
            return next;
    }
    return nullptr;
}
