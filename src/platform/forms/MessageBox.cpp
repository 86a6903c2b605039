#include "platform/forms/MessageBox.h"
#include "platform/forms/FormLife.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Messages.h"
#include "platform/forms/MessagesShown.h"
#include "platform/forms/Style.h"
#include <QApplication>
#include <QInputDialog>
#include <QLabel>
#include <QLayout>
#include <QMessageBox>
#include <QPushButton>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>

std::function<std::optional<int>(const TMessageBox &box)> MessageBoxHook;
std::function<std::optional<std::optional<QString>>(const QString &caption, const QString &prompt)> AskTextHook;

namespace
{
struct Button {
    unsigned bit;
    int result;
    const char *caption;
    QMessageBox::ButtonRole role;
};
const Button Buttons[] = {
    {mbYes, mrYes, "&Yes", QMessageBox::YesRole},
    {mbNo, mrNo, "&No", QMessageBox::NoRole},
    {mbOK, mrOk, "OK", QMessageBox::AcceptRole},
    {mbCancel, mrCancel, "Cancel", QMessageBox::RejectRole},
    {mbAbort, mrAbort, "&Abort", QMessageBox::RejectRole},
    {mbRetry, mrRetry, "&Retry", QMessageBox::AcceptRole},
    {mbIgnore, mrIgnore, "&Ignore", QMessageBox::AcceptRole},
    {mbAll, mrAll, "&All", QMessageBox::AcceptRole},
    {mbNoToAll, mrNoToAll, "N&o to All", QMessageBox::NoRole},
    {mbYesToAll, mrYesToAll, "Yes to &All", QMessageBox::YesRole},
    {mbHelp, mrNone, "&Help", QMessageBox::HelpRole},
};

QMessageBox::Icon Icon(TMsgType type)
{
    switch (type) {
    case TMsgType::Warning:
        return QMessageBox::Warning;
    case TMsgType::Error:
        return QMessageBox::Critical;
    case TMsgType::Information:
        return QMessageBox::Information;
    default:
        return QMessageBox::Question;
    }
}

QString WithLineFeeds(QString text)
{
    return text.replace("\r\n", "\n").replace('\r', '\n');
}
} // namespace

// A long list scrolls: its window stays on the screen, with its buttons.
static void LetLongTextScroll(QMessageBox &window)
{
    auto *text = window.findChild<QLabel *>(QStringLiteral("qt_msgbox_label"));
    const int room = window.screen()->availableSize().height() / 2;
    if (!text || window.fontMetrics()
                         .boundingRect(0, 0, Scaled(500, &window), 1 << 20, Qt::TextWordWrap, text->text())
                         .height() <= room)
        return;
    // What follows the list, mostly the question, stays in view.
    const QString whole = text->text();
    if (const qsizetype last = whole.lastIndexOf(QLatin1StringView("\n\n")); last > whole.size() / 2) {
        window.setInformativeText(whole.mid(last + 2));
        text->setText(whole.left(last));
    }
    auto *scroll = new QScrollArea(&window);
    delete window.layout()->replaceWidget(text, scroll);
    text->setWordWrap(true);
    scroll->setWidget(text);
    scroll->setWidgetResizable(true);
    scroll->setFrameShape(QFrame::NoFrame);
    scroll->setMinimumSize(
        std::max(Scaled(500, &window), text->minimumWidth() + scroll->verticalScrollBar()->sizeHint().width()), room);
}

// A line of a list that nearly fits isn't broken for its last word. Longer ones are, but only in a window of 500 pixels
// or more: in a smaller one they would be cut.
static void LetLinesFit(QMessageBox &window)
{
    auto *text = window.findChild<QLabel *>(QStringLiteral("qt_msgbox_label"));
    if (!text)
        return;
    int widest = 0;
    for (const QString &line : window.text().split(u'\n')) {
        const int width = text->fontMetrics().horizontalAdvance(line) + 2;
        widest = std::max(widest, width <= Scaled(640, &window) ? width : Scaled(500, &window));
    }
    text->setMinimumWidth(widest);
}

static int Shown = 0;

int MessagesShown()
{
    return Shown;
}

int ShowMessageBox(const TMessageBox &box)
{
    ++Shown;
    if (InTransaction() && !(box.Buttons & ~mbOK)) {
        AfterTransaction([box] { ShowMessageBox(box); });
        return mrOk;
    }
    ExpectNoTransaction();
    if (MessageBoxHook)
        if (const std::optional<int> answer = MessageBoxHook(box))
            return *answer;

    const HandlerScope scope;
    ModalLevel level;
    QMessageBox window(CurrentWindow());
    window.setIcon(Icon(box.Type));
    window.setTextFormat(Qt::PlainText);
    window.setText(WithLineFeeds(box.Text));
    window.setWindowTitle(box.Caption.isEmpty() ? QApplication::applicationDisplayName() : box.Caption);
    const unsigned wanted = box.Buttons ? box.Buttons : unsigned(mbOK);
    QAbstractButton *escape = nullptr;
    int escapeRank = 0;
    for (const Button &button : Buttons) {
        if (!(wanted & button.bit))
            continue;
        QPushButton *added = window.addButton(QString::fromLatin1(button.caption), button.role);
        added->setProperty("result", button.result);
        if (box.Default == button.bit)
            window.setDefaultButton(added);
        const int rank = button.bit == mbCancel ? 3 : button.bit == mbNo ? 2 : button.bit == mbOK ? 1 : 0;
        if (rank > escapeRank || !escape) {
            escape = added;
            escapeRank = rank;
        }
    }
    window.setEscapeButton(escape);
    const int margin = Scaled(16, &window);
    window.layout()->setContentsMargins(margin, margin, margin, margin);
    // A short text doesn't cut the title, which shares its line with the frame's buttons.
    if (auto *grid = qobject_cast<QGridLayout *>(window.layout()))
        grid->addItem(
            new QSpacerItem(window.fontMetrics().horizontalAdvance(window.windowTitle()) + Scaled(140, &window), 0),
            grid->rowCount(), 0, 1, grid->columnCount());
    LetLinesFit(window);
    LetLongTextScroll(window);
    window.exec();
    QAbstractButton *clicked = window.clickedButton() ? window.clickedButton() : escape;
    return clicked->property("result").toInt();
}

bool Confirmed(const QString &question, TMsgButton byDefault, TMsgType type)
{
    return ShowMessageBox({.Text = question, .Type = type, .Buttons = mbYes | mbNo, .Default = byDefault}) == mrYes;
}

QString Listed(const QStringList &lines)
{
    constexpr qsizetype most = 15;
    return lines.size() <= most ? lines.join('\n')
                                : lines.mid(0, most).join('\n') + QString("\n... and %1 more").arg(lines.size() - most);
}

std::optional<QString> AskText(const QString &caption, const QString &prompt, const QString &text)
{
    ExpectNoTransaction();
    if (AskTextHook)
        if (const auto answer = AskTextHook(caption, prompt))
            return *answer;
    const HandlerScope scope;
    ModalLevel level;
    bool accepted = false;
    const QString typed = QInputDialog::getText(CurrentWindow(), caption, prompt, QLineEdit::Normal, text, &accepted);
    return accepted ? std::optional(typed) : std::nullopt;
}
