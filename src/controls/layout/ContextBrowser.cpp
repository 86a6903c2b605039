#include "controls/layout/ContextBrowser.h"

#include "controls/layout/Icons.h"
#include "controls/layout/JexGroupBox.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

#include <QEvent>
#include <QLabel>
#include <QMouseEvent>
#include <QPainter>
#include <QStackedWidget>
#include <QToolButton>
#include <QTreeWidget>
#include <QVBoxLayout>

namespace
{
constexpr QRgb LineColour = qRgb(70, 194, 48);
constexpr int DetailLines = 10, KeyRow = 8;
constexpr const char *Pictures[ContextCount] = {"home",   "person", "company",    "folder",
                                                "people", "order",  "assignment", "order"};

QLabel *MakeText()
{
    auto *label = new QLabel;
    label->setTextFormat(Qt::PlainText);
    return label;
}
} // namespace

TJexLabelContextBrowser::TJexLabelContextBrowser(QWidget *parent) : QWidget(parent)
{
    auto *all = new QHBoxLayout(this);
    all->setContentsMargins(2, 2, 2, 2);
    all->setSpacing(Scaled(12, this));
    auto *pictures = new QVBoxLayout;
    pictures->setSpacing(0);
    all->addLayout(pictures);
    MakePictures(*pictures);

    auto *right = new QVBoxLayout;
    all->addLayout(right, 1);
    right->addWidget(FlbTitle = MakeText());
    right->addWidget(FViews = new QStackedWidget, 1);

    auto *summary = new QWidget;
    auto *names = new QVBoxLayout(summary);
    names->setContentsMargins(0, 4, 0, 0);
    for (int context = ctEmployee; context < ContextCount; ++context)
        names->addWidget(FlbContextTitles[context] = MakeText());
    names->addStretch();
    FViews->addWidget(summary);

    auto *record = new QWidget;
    auto *halves = new QHBoxLayout(record);
    halves->setContentsMargins(0, 4, 0, 0);
    halves->addWidget(FlbDetail = MakeText(), 2);
    FlbDetail->setAlignment(Qt::AlignTop | Qt::AlignLeft);
    halves->addWidget(FHistoryBox = new TJexGroupBox, 3);
    FHistoryBox->SetLabel("History and Sales Call Reports");
    auto *history = new QVBoxLayout(FHistoryBox);
    history->addWidget(FlvHistory = new QTreeWidget);
    FlvHistory->setHeaderLabels({"Date", "Event", "Comment"});
    FlvHistory->setRootIsDecorated(false);
    FlvHistory->setUniformRowHeights(true);
    FlvHistory->setColumnWidth(0, Scaled(75, this));
    FlvHistory->setColumnWidth(1, Scaled(100, this));
    FViews->addWidget(record);
    Clear();
}

void TJexLabelContextBrowser::MakePictures(QVBoxLayout &column)
{
    for (int i = 0; i < ContextCount; ++i) {
        auto *picture = FimgButtons[i] = new QToolButton;
        const auto context = TJexContext(i);
        picture->setIcon(StandardIcon(Pictures[i]));
        picture->setAccessibleName(JEX_CONTEXT_TITLE[context]);
        picture->setAutoRaise(true);
        picture->setCheckable(true);
        picture->installEventFilter(this);
        column.addWidget(picture);
        On(picture, &QToolButton::clicked, [this, context] { PictureClicked(context); });
    }
    column.addStretch();
    FimgButtons[ctLink]->setToolTip(JEX_CONTEXT_TITLE[ctLink]);
}

void TJexLabelContextBrowser::Clear()
{
    for (int i = ctEmployee; i < ContextCount; ++i) {
        FsCaptions[i].clear();
        FsDetails[i].clear();
        SetContextHint(i, {});
    }
    FContextSelected = ctLink;
    DrawContextDetails();
}

void TJexLabelContextBrowser::SetContextHint(int context, const QString &key)
{
    FsContextKeys[context] = key;
    FimgButtons[context]->setVisible(!key.isEmpty());
    FimgButtons[context]->setToolTip(
        key.isEmpty() ? QString() : JEX_CONTEXT_TITLE[context] + (" - " + FsCaptions[context]) + "  [" + key + "]");
}

void TJexLabelContextBrowser::DBPopulate(const QString &linkedEmployee, const QString &linkedContact,
                                         const QString &linkedCustomer, const QString &linkedDivision)
{
    const WaitCursor hourglass;
    // Each kind that the screen has linked by itself keeps what it shows.
    const std::array<bool, ContextCount> linked{false, !linkedEmployee.isEmpty(), !linkedCustomer.isEmpty(),
                                                !linkedDivision.isEmpty(), !linkedContact.isEmpty()};
    const auto key = [this](int context) { return OrNull(FsContextKeys[context]); };
    const QList<QStringList> rows =
        FDBConnection->GetRows(Sql("EXECUTE JEX_CONTEXTBROWSER ?, ?, ?, ?, ?, ?", key(ctEmployee), key(ctCustomer),
                                   key(ctDivision), key(ctContact), key(ctOrder), key(ctAssignment)));
    for (int context = ctEmployee; context <= ctAssignment && context <= rows.size(); ++context)
        if (!linked[context]) {
            const QStringList &row = rows[context - 1];
            FsCaptions[context] = row.value(0);
            FsDetails[context] = row.mid(1, DetailLines).join('\n');
        }
    if (rows.size() >= KeyRow)
        for (int context = ctEmployee; context <= ctAssignment; ++context)
            if (!linked[context])
                SetContextHint(context, rows[KeyRow - 1].value(context).trimmed());
    SetContextSelected(ctLink);
}

void TJexLabelContextBrowser::SetContextSelected(TJexContext context)
{
    const int wanted = JexTrackContext ? FLastUserContext : context;
    int nearest = wanted;
    while (nearest > ctLink && FsContextKeys[nearest].isEmpty())
        --nearest;
    FContextSelected = TJexContext(nearest > ctLink ? nearest : wanted);
    DrawContextDetails();
}

void TJexLabelContextBrowser::SetShowHistory(bool show)
{
    FShowHistory = show;
    DrawContextDetails();
}

void TJexLabelContextBrowser::DrawContextDetails()
{
    const TJexContext context = FContextSelected;
    for (int i = 0; i < ContextCount; ++i) {
        FimgButtons[i]->setChecked(i == context);
        if (FlbContextTitles[i]) {
            FlbContextTitles[i]->setText(FsCaptions[i]);
            FlbContextTitles[i]->setVisible(!FsCaptions[i].isEmpty());
        }
    }
    QString title = JEX_CONTEXT_TITLE[context];
    if (context != ctLink)
        title += " - " + FsCaptions[context];
    FlbTitle->setText(title);
    FlbDetail->setText(FsDetails[context]);
    FViews->setCurrentIndex(context == ctLink ? 0 : 1);
    FHistoryBox->setVisible(FShowHistory);
    FlvHistory->clear();
    if (FShowHistory && context != ctLink && !FsContextKeys[context].isEmpty())
        ShowHistoryOf(context);
}

void TJexLabelContextBrowser::ShowHistoryOf(TJexContext context)
{
    const WaitCursor hourglass;
    for (const QStringList &row : FDBConnection->GetRows(
             Sql("EXECUTE JEX_CONTEXTHISTORY ?, ?", JEX_CONTEXT_IDS[context], FsContextKeys[context])))
        new QTreeWidgetItem(FlvHistory, row);
}

void TJexLabelContextBrowser::PictureClicked(TJexContext context)
{
    FLastUserContext = context;
    SetContextSelected(context);
}

void TJexLabelContextBrowser::Jump(TJexContext context)
{
    Fire(JexJumpToContext, context, FsContextKeys[context]);
}

// A double click or a right click jumps; so does Enter.
bool TJexLabelContextBrowser::eventFilter(QObject *picture, QEvent *event)
{
    const bool doubleClick = event->type() == QEvent::MouseButtonDblClick;
    const bool rightClick =
        event->type() == QEvent::MouseButtonRelease && static_cast<QMouseEvent *>(event)->button() == Qt::RightButton;
    const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->key() : 0;
    const bool enter = IsEnter(key);
    if (!doubleClick && !rightClick && !enter)
        return QWidget::eventFilter(picture, event);
    const auto found = std::find(FimgButtons.begin(), FimgButtons.end(), picture);
    const auto context = TJexContext(found - FimgButtons.begin());
    Guarded([&] {
        if (rightClick)
            PictureClicked(context);
        Jump(context);
    });
    return true;
}

void TJexLabelContextBrowser::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setPen(QColor(LineColour));
    const int left = FlbTitle->x() - Scaled(6, this), below = FlbTitle->geometry().bottom() + 2;
    painter.drawLine(left, 0, left, height());
    painter.drawLine(left, below, width(), below);
}
