#include "support/ScreenTest.h"
#include <QAbstractButton>
#include <QAbstractItemView>
#include <QAbstractSpinBox>
#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QGroupBox>
#include <QLabel>
#include <QLayout>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QRadioButton>
#include <QScreen>
#include <QScrollArea>
#include <QSizeGrip>
#include <QStackedWidget>
#include <QTabBar>
#include <QTextEdit>

namespace
{
// Controls whose insides are Qt's business.
bool IsOnePiece(const QWidget *control)
{
    return qobject_cast<const QAbstractItemView *>(control) || qobject_cast<const QAbstractSpinBox *>(control) ||
           qobject_cast<const QComboBox *>(control) || qobject_cast<const QLineEdit *>(control) ||
           qobject_cast<const QAbstractButton *>(control) || qobject_cast<const QTabBar *>(control) ||
           qobject_cast<const QMenu *>(control) || qobject_cast<const QLabel *>(control) ||
           (qobject_cast<const QAbstractScrollArea *>(control) && !qobject_cast<const QScrollArea *>(control));
}

class Inspector
{
public:
    explicit Inspector(QWidget *window, const char *size) : FWindow(window), FSize(size) {}
    QStringList Faults() { return Inspect(FWindow), FFaults; }

private:
    QString Describe(const QWidget *control) const
    {
        QString text = control->objectName();
        if (auto *label = qobject_cast<const QLabel *>(control))
            text += " \"" + label->text().left(30) + '"';
        if (auto *button = qobject_cast<const QAbstractButton *>(control))
            text += " \"" + button->text() + '"';
        if (text.isEmpty())
            text = QString("a %1 in %2").arg(control->metaObject()->className(), control->parentWidget()->objectName());
        return text;
    }

    void Report(const QWidget *control, const QString &fault)
    {
        FFaults << QString("%1, %2: %3 %4").arg(FWindow->windowTitle(), FSize, Describe(control), fault);
    }

    void Inspect(QWidget *container)
    {
        if (auto *pages = qobject_cast<QStackedWidget *>(container)) {
            const int front = pages->currentIndex();
            for (int i = 0; i < pages->count(); ++i) {
                pages->setCurrentIndex(i);
                LetLayoutsWork();
                Inspect(pages->widget(i));
            }
            pages->setCurrentIndex(front);
            LetLayoutsWork();
            return;
        }
        if (auto *scroll = qobject_cast<QScrollArea *>(container)) {
            if (scroll->widget())
                Inspect(scroll->widget());
            return;
        }
        std::vector<QWidget *> shown;
        for (QObject *child : container->children()) {
            auto *control = qobject_cast<QWidget *>(child);
            if (control && !control->isWindow() && control->isVisible() && !qobject_cast<QSizeGrip *>(control))
                shown.push_back(control);
        }
        for (std::size_t i = 0; i < shown.size(); ++i) {
            InspectControl(shown[i]);
            for (std::size_t j = 0; j < i; ++j) {
                const QRect common = shown[i]->geometry().intersected(shown[j]->geometry());
                if (common.width() > 2 && common.height() > 2)
                    Report(shown[i], "overlaps " + Describe(shown[j]));
            }
            if (!IsOnePiece(shown[i]))
                Inspect(shown[i]);
        }
    }

    void InspectControl(const QWidget *control)
    {
        const QRect room = control->parentWidget()->rect();
        if (!room.adjusted(-2, -2, 2, 2).contains(control->geometry()))
            Report(control, "lies outside of its place");
        if (control->width() <= 1 || control->height() <= 1)
            return Report(control, "has no size");
        auto *label = qobject_cast<const QLabel *>(control);
        if (label && label->text().isEmpty())
            return;
        const bool isText = label || qobject_cast<const QPushButton *>(control) ||
                            qobject_cast<const QCheckBox *>(control) || qobject_cast<const QRadioButton *>(control);
        if (label && label->wordWrap()) {
            if (label->heightForWidth(label->width()) > label->height() + 2)
                Report(control, "is cut at the bottom");
        } else if (isText && control->minimumSizeHint().width() > control->width() + 1) {
            Report(control, "is cut at the side");
        }
        const bool hasLine =
            isText || qobject_cast<const QLineEdit *>(control) || qobject_cast<const QComboBox *>(control);
        if (hasLine && !(label && label->wordWrap()) && control->height() < control->fontMetrics().height())
            Report(control, "is too low for its text");
    }

    static void LetLayoutsWork()
    {
        for (int i = 0; i < 5; ++i) // from the inside out
            QCoreApplication::sendPostedEvents();
    }

    QWidget *FWindow;
    QString FSize;
    QStringList FFaults;
};
} // namespace

static void TakeFont(const QFont &font)
{
    QApplication::setFont(font);
    for (int i = 0; i < 10; ++i) // nested layouts hear of the new font one after another
        QCoreApplication::processEvents();
}

QString LayoutFaults(QWidget *window)
{
    const QFont usual = QApplication::font();
    QStringList faults;
    for (const double scale : {1.0, 1.5}) {
        QFont font = usual;
        font.setPointSizeF(usual.pointSizeF() * scale);
        TakeFont(font);
        const QSize before = window->size(), least = window->minimumSizeHint(),
                    desktop = window->screen()->availableSize();
        if (scale == 1.0 && (least.width() > desktop.width() || least.height() > desktop.height()))
            faults += QString("%1: needs %2 x %3, more than a screen has")
                          .arg(window->windowTitle())
                          .arg(least.width())
                          .arg(least.height());
        window->resize(before.expandedTo(window->minimumSizeHint()));
        QCoreApplication::processEvents();
        faults += Inspector(window, scale == 1.0 ? "100 %" : "150 %").Faults();
        window->resize(before);
    }
    TakeFont(usual);
    return faults.join('\n');
}
