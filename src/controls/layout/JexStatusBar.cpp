#include "controls/layout/JexStatusBar.h"

#include "foundation/database/DriverThread.h"
#include "platform/forms/Messages.h"
#include "platform/forms/Style.h"
#include "platform/system/KeyLights.h"

#include <QApplication>
#include <QLabel>
#include <QPointer>

// Nothing paints by itself then.
static void TellOfWaiting(bool waits)
{
    static QPointer<QLabel> message;
    static QString before;
    if (waits) {
        const QWidget *window = QApplication::activeWindow();
        const auto *bar = window ? window->findChild<TJexStatusBar *>() : nullptr;
        message = bar ? bar->findChild<QLabel *>() : nullptr;
        before = bar ? bar->Text() : QString();
    }
    if (!message)
        return;
    message->setText(waits ? "Waiting for the database ..." : before);
    message->repaint();
}

TJexStatusBar::TJexStatusBar(QWidget *parent) : QStatusBar(parent)
{
    OnTransactionWaits = TellOfWaiting;
    constexpr int widths[] = {0, 40, 40, 55};
    for (size_t i = 0; i < FPanels.size(); ++i) {
        FPanels[i] = new QLabel(this);
        FPanels[i]->setTextFormat(Qt::PlainText);
        if (i == MessagePanel) {
            FPanels[i]->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
            FPanels[i]->setContentsMargins(6, 0, 0, 0);
            addWidget(FPanels[i], 1);
        } else {
            FPanels[i]->setMinimumWidth(Scaled(widths[i], this));
            FPanels[i]->setAlignment(Qt::AlignCenter);
            addPermanentWidget(FPanels[i]);
            FPanels[i]->hide(); // a light takes room while it shines
        }
    }
}

// Room for the usual hints, also in a small dialog.
QSize TJexStatusBar::minimumSizeHint() const
{
    constexpr int characters = 56;
    return {fontMetrics().averageCharWidth() * characters, QStatusBar::minimumSizeHint().height()};
}

void TJexStatusBar::SetText(const QString &text, int panel)
{
    if (panel != MessagePanel) {
        FPanels.at(panel)->setText(text);
        return FPanels.at(panel)->setVisible(!text.isEmpty());
    }
    FMessage = text;
    ShowHint({}); // until the next field is entered
    if (InTransaction())
        repaint(); // it tells what takes so long, and by itself no window paints until the end
}

void TJexStatusBar::ShowHint(const QString &hint)
{
    FHint = hint;
    ShowMessage();
}

void TJexStatusBar::ShowMessage()
{
    QLabel &panel = *FPanels[MessagePanel];
    const QString both = FMessage + "   |   " + FHint;
    panel.setText(FMessage.isEmpty()                                                                    ? FHint
                  : FHint.isEmpty() || panel.fontMetrics().horizontalAdvance(both) > panel.width() - 12 ? FMessage
                                                                                                        : both);
}

void TJexStatusBar::resizeEvent(QResizeEvent *event)
{
    QStatusBar::resizeEvent(event);
    ShowMessage();
}

QString TJexStatusBar::Text(int panel) const
{
    return FPanels.at(panel)->text();
}

void TJexStatusBar::CheckKeyToggle()
{
    const KeyLights on = ReadKeyLights();
    SetText(on.CapsLock ? QStringLiteral("CAPS") : QString(), 1);
    SetText(on.NumLock ? QStringLiteral("NUM") : QString(), 2);
    SetText(on.ScrollLock ? QStringLiteral("SCRL") : QString(), 3);
}
