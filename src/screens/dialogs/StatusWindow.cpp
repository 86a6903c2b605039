#include "screens/dialogs/StatusWindow.h"

#include "platform/forms/Form.h"
#include "platform/forms/Messages.h"
#include "platform/forms/Style.h"

#include <QApplication>
#include <QFrame>
#include <QLabel>
#include <QProgressBar>
#include <QVBoxLayout>

StatusWindow::StatusWindow(const QString &title, const QString &text, int steps)
    : FWindow(new QFrame(nullptr, Qt::SplashScreen | Qt::FramelessWindowHint)), FText(new QLabel(text)),
      FBar(new QProgressBar), FBelow(QApplication::activeWindow())
{
    FWindow->setFrameShape(QFrame::Box);
    FWindow->setAttribute(Qt::WA_ShowWithoutActivating);
    auto *caption = new QLabel(title);
    QFont bold = caption->font();
    bold.setBold(true);
    caption->setFont(bold);
    auto *column = new QVBoxLayout(FWindow.get());
    column->setContentsMargins(24, 18, 24, 18);
    column->setSpacing(10);
    for (QWidget *part : std::initializer_list<QWidget *>{caption, FText, FBar})
        column->addWidget(part);
    FBar->setMaximum(steps);
    FBar->setVisible(steps > 0);
    FWindow->setMinimumWidth(Scaled(320, FWindow.get()));
    FWindow->adjustSize();
    if (const TForm *form = ActiveForm())
        FWindow->move(form->window()->geometry().center() - FWindow->rect().center());
    FWindow->show();
    ProcessMessages();
}

StatusWindow::~StatusWindow()
{
    FWindow.reset();
    if (FBelow && !QApplication::activeWindow()) // some desktops activate every window, and then none
        FBelow->activateWindow();
}

void StatusWindow::SetText(const QString &text)
{
    FText->setText(text);
    ProcessMessages();
}

void StatusWindow::Step()
{
    FBar->setValue(FBar->value() + 1);
    ProcessMessages();
}
