#include "platform/forms/PrintPreview.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Style.h"
#include "platform/system/SysInfoFiles.h"
#include <QAbstractScrollArea>
#include <QApplication>
#include <QDialogButtonBox>
#include <QFileDialog>
#include <QFileInfo>
#include <QLabel>
#include <QPainter>
#include <QPrintDialog>
#include <QPrinter>
#include <QPrinterInfo>
#include <QProgressDialog>
#include <QPushButton>
#include <QRegularExpression>
#include <QScrollBar>
#include <QToolBar>
#include <QVBoxLayout>
#include <cmath>

namespace
{
constexpr double ScreenPixelsPerMillimetre = 96 / 25.4;

// The pages one below another. Only those in sight are drawn, so a thousand pages are there as fast as one.
class TPagesView : public QAbstractScrollArea
{
public:
    TPagesView(const Pages &pages, QWidget *parent) : QAbstractScrollArea(parent), FPages(pages)
    {
        double widest = 1;
        for (int page = 1; page <= pages.Count(); ++page) {
            FTops.push_back(FHeight);
            FHeight += pages.Paper(page).height() + Gap;
            widest = std::max(widest, pages.Paper(page).width());
        }
        FWidth = widest + 2 * Gap;
        setFrameShape(NoFrame);
        viewport()->setCursor(Qt::ArrowCursor);
        setFocusPolicy(Qt::StrongFocus);
    }

    std::function<void()> OnScroll;

    int Current() const // the page that fills the middle of the window
    {
        const double middle = (verticalScrollBar()->value() + viewport()->height() / 2.0) / Scale();
        const auto next = std::upper_bound(FTops.begin(), FTops.end(), middle);
        return std::max(1, int(next - FTops.begin()));
    }
    void GoTo(int page)
    {
        page = std::clamp(page, 1, std::max(1, FPages.Count()));
        verticalScrollBar()->setValue(int((FTops.empty() ? 0 : FTops[size_t(page - 1)] - Gap) * Scale()));
    }
    void FitWidth()
    {
        FFitWidth = true;
        Arrange();
    }
    void Zoom(double factor)
    {
        const double zoom = std::clamp(FZoom * factor, 0.1, 8.0);
        const double place = verticalScrollBar()->value() / Scale();
        FFitWidth = false;
        FZoom = zoom;
        Arrange();
        verticalScrollBar()->setValue(int(place * Scale()));
    }

protected:
    void paintEvent(QPaintEvent *event) override
    {
        Guarded([&] {
            QPainter painter(viewport());
            painter.fillRect(event->rect(), QColor(Look::Line));
            const int top = verticalScrollBar()->value(), bottom = top + viewport()->height();
            for (int page = 1; page <= FPages.Count(); ++page) {
                const double from = FTops[size_t(page - 1)] * Scale();
                const QSizeF paper = FPages.Paper(page) * Scale();
                if (from + paper.height() < top || from > bottom)
                    continue;
                const double free = std::max(viewport()->width() - paper.width(), 2 * Gap * Scale());
                painter.save();
                painter.translate(std::round(free / 2 - horizontalScrollBar()->value()), std::round(from - top));
                const QRectF sheet(QPointF(), paper);
                painter.fillRect(sheet.translated(2, 2), QColor(Look::Thumb));
                painter.fillRect(sheet, Qt::white);
                painter.setClipRect(sheet);
                FPages.Draw(page, painter, Scale());
                painter.restore();
            }
        });
    }
    void resizeEvent(QResizeEvent *) override { Arrange(); }
    void scrollContentsBy(int, int) override
    {
        viewport()->update();
        Guarded([&] { Fire(OnScroll); });
    }
    void wheelEvent(QWheelEvent *event) override
    {
        if (event->modifiers() & Qt::ControlModifier)
            Zoom(event->angleDelta().y() > 0 ? 1.15 : 1 / 1.15);
        else
            QAbstractScrollArea::wheelEvent(event);
    }

private:
    static constexpr double Gap = 4; // millimetres
    double Scale() const { return ScreenPixelsPerMillimetre * FZoom; }
    void Arrange()
    {
        if (FFitWidth) {
            const double place = verticalScrollBar()->value() / Scale();
            // Beside the scroll bar, whether it shows or not: else one page would make it come and go without end.
            const int width = this->width() - 2 * frameWidth() - verticalScrollBar()->sizeHint().width();
            FZoom = std::max(0.1, width / FWidth / ScreenPixelsPerMillimetre);
            SetRanges();
            verticalScrollBar()->setValue(int(place * Scale()));
        }
        SetRanges();
        viewport()->update();
        Guarded([&] { Fire(OnScroll); });
    }
    void SetRanges()
    {
        const QSize seen = viewport()->size();
        verticalScrollBar()->setRange(0, std::max(0, int(FHeight * Scale()) - seen.height()));
        verticalScrollBar()->setPageStep(std::max(1, seen.height() - 40));
        verticalScrollBar()->setSingleStep(40);
        horizontalScrollBar()->setRange(0, std::max(0, int(FWidth * Scale()) - seen.width()));
        horizontalScrollBar()->setPageStep(std::max(1, seen.width()));
        horizontalScrollBar()->setSingleStep(40);
    }

    const Pages &FPages;
    std::vector<double> FTops; // of each page, in millimetres at full size
    double FHeight = Gap, FWidth = 0, FZoom = 1;
    bool FFitWidth = true;
};

QString FileNameOf(QString title)
{
    static const QRegularExpression forbidden(R"([\\/:*?"<>|]+)");
    return title.replace(forbidden, "-");
}

// Where the user wants the pages; empty: nowhere.
QString AskForPdf(const QString &title)
{
    static QString last;
    const QString folder = last.isEmpty() ? TSysInfoFiles::PathToSave() : last;
    QFileDialog dialog(QApplication::activeWindow(), "Save as PDF", folder, "PDF documents (*.pdf)");
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setDefaultSuffix("pdf");
    const QString name = FileNameOf(title);
    QString proposed = name + ".pdf";
    for (int i = 2; QFileInfo::exists(folder + '/' + proposed); ++i) // last week's checks stay
        proposed = QString("%1 %2.pdf").arg(name).arg(i);
    dialog.selectFile(proposed);
    const QString file = TSysInfoFiles::AskFileToSave(dialog);
    if (!file.isEmpty())
        last = QFileInfo(file).absolutePath();
    return file;
}

class TfrmPrintPreview : public TForm
{
public:
    explicit TfrmPrintPreview(const TPrintJob &job) : FJob(job) {}

    void Design() override
    {
        SetCaption(FJob.Title);
        if (FJob.Printer == PdfFile) // here is a button for that
            FJob.Printer.clear();
        FJob.MaySave = FJob.MaySave && !FJob.IsPart;
        FView = new TPagesView(*FJob.Document, this);
        FView->OnScroll = [this] {
            FPage->setText(QString("  Page %1 of %2%3  ")
                               .arg(FView->Current())
                               .arg(FJob.Document->Count())
                               .arg(FJob.IsPart ? " (Cancelled)" : ""));
        };

        auto *tools = Own<QToolBar>("Tools");
        tools->setIconSize({Scaled(18, this), Scaled(18, this)});
        const auto tool = [&](const char *icon, const char *hint, std::function<void()> work) {
            QAction *action = tools->addAction(QIcon(QString(":/forms/%1.svg").arg(icon)), hint);
            On(action, &QAction::triggered, std::move(work));
            return action;
        };
        tool("print", "Print (Ctrl+P)", [this] { PrintNow(FJob); })->setEnabled(!FJob.IsPart);
        if (FJob.MaySave)
            tool("save", "Save as PDF (Ctrl+S)", [this] { Save(); });
        tools->addSeparator();
        tool("first", "First Page", [this] { FView->GoTo(1); });
        tool("previous", "Previous Page", [this] { FView->GoTo(FView->Current() - 1); });
        tools->addWidget(FPage);
        tool("next", "Next Page", [this] { FView->GoTo(FView->Current() + 1); });
        tool("last", "Last Page", [this] { FView->GoTo(FJob.Document->Count()); });
        tools->addSeparator();
        tool("zoomout", "Smaller (Ctrl+-)", [this] { FView->Zoom(1 / 1.25); });
        tool("zoomin", "Larger (Ctrl++)", [this] { FView->Zoom(1.25); });
        tool("page", "Page Width (Ctrl+0)", [this] { FView->FitWidth(); });
        tools->addSeparator();
        tools->addWidget(Own<QLabel>("Label1", "  Use Page Up / Down keys to scroll"));

        auto *layout = new QVBoxLayout(this);
        layout->setSpacing(0);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(tools);
        layout->addWidget(FView, 1);
        resize(Scaled(860, this), Scaled(700, this));
        SetActiveControl(FView);
        SetKeyPreview(true);
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        const bool control = shift & Qt::ControlModifier;
        if (key == Qt::Key_Escape)
            Close();
        else if (control && key == Qt::Key_P && !FJob.IsPart)
            PrintNow(FJob);
        else if (control && key == Qt::Key_S && FJob.MaySave)
            Save();
        else if (control && (key == Qt::Key_Plus || key == Qt::Key_Equal))
            FView->Zoom(1.25);
        else if (control && key == Qt::Key_Minus)
            FView->Zoom(1 / 1.25);
        else if (control && key == Qt::Key_0)
            FView->FitWidth();
        else if (key == Qt::Key_Home)
            FView->GoTo(1);
        else if (key == Qt::Key_End)
            FView->verticalScrollBar()->setValue(FView->verticalScrollBar()->maximum());
        else
            return;
        key = 0;
    }
    void FormClose(TCloseAction &action) override { action = Modal() ? TCloseAction::Hide : TCloseAction::Free; }

private:
    void Save()
    {
        const QString file = AskForPdf(FJob.Title);
        if (file.isEmpty())
            return;
        QProgressDialog progress("Saving " + QFileInfo(file).fileName(), "Cancel", 0, FJob.Document->Count(), this);
        progress.setWindowModality(Qt::WindowModal);
        const bool saved = FJob.Document->SavePdf(file, FJob.Title, 1, 0, [&](int page) {
            progress.setValue(page);
            return !progress.wasCanceled();
        });
        if (progress.wasCanceled())
            return;
        if (!saved) {
            ShowMessageBox({.Text = "The file could not be saved:\n" + file, .Type = TMsgType::Error});
            return;
        }
        Fire(FJob.Done, 1, FJob.Document->Count());
    }

    TPrintJob FJob;
    TPagesView *FView = nullptr;
    QLabel *FPage = Own<QLabel>("lblPage");
};

QString ChosenPrinter; // in the set-up

bool AskForPrinter(QPrinter &printer, bool ask)
{
    if (!printer.outputFileName().isEmpty()) { // a file is wanted
        const QString file = AskForPdf(printer.docName());
        printer.setOutputFileName(file);
        return !file.isEmpty();
    }
    if (ask)
        return QPrintDialog(&printer, QApplication::activeWindow()).exec() == QDialog::Accepted;
    if (!printer.printerName().isEmpty())
        return true;
    ShowMessageBox({.Text = "No printer is installed on this computer.\n\n"
                            "You can view the pages and save them as a PDF.",
                    .Type = TMsgType::Error});
    return false;
}

// A PDF, which the system's dialog offers as well, has each page once. Another file is on its way to paper.
std::vector<int> PagesToPrint(const TPrintJob &job, const QPrinter &printer, int first, int last)
{
    const bool isPdf = printer.outputFileName().endsWith(u".pdf", Qt::CaseInsensitive);
    std::vector<int> pages = isPdf ? std::vector<int>() : job.OnPaper;
    if (pages.empty())
        for (int page = first; page <= last; ++page)
            pages.push_back(page);
    std::erase_if(pages, [&](int page) { return page < first || page > last; });
    return pages;
}
} // namespace

std::function<bool(QPrinter &, bool)> ChoosePrinter = AskForPrinter;

QPrinterInfo UsualPrinter()
{
    const QPrinterInfo chosen = QPrinterInfo::printerInfo(ChosenPrinter);
    return chosen.isNull() ? QPrinterInfo::defaultPrinter() : chosen;
}

void SetUpPrinter()
{
    QPrinter printer(UsualPrinter());
    if (printer.printerName().isEmpty())
        return void(AskForPrinter(printer, false)); // which tells
    QPrintDialog dialog(&printer, QApplication::activeWindow());
    dialog.setWindowTitle("Printer Setup");
    dialog.setOptions({});
    for (const auto *buttons : dialog.findChildren<QDialogButtonBox *>())
        if (QPushButton *ok = buttons->button(QDialogButtonBox::Ok))
            ok->setText("&OK"); // nothing is printed yet
    if (dialog.exec() == QDialog::Accepted)
        UsePrinter(printer.printerName());
}

void UsePrinter(const QString &name)
{
    ChosenPrinter = name;
}

TForm *ShowPrintPreview(const TPrintJob &job)
{
    if (job.Modal || QApplication::activeModalWidget()) { // nothing else takes keys while a dialog is open
        MakeDialog<TfrmPrintPreview>(job)->ShowModal();
        return nullptr;
    }
    auto *form = MakeForm<TfrmPrintPreview>(job);
    form->Show();
    return form;
}

bool PrintNow(const TPrintJob &job, bool ask)
{
    const Pages &pages = *job.Document;
    const QPrinterInfo chosen = QPrinterInfo::printerInfo(job.Printer);
    QPrinter printer(chosen.isNull() ? UsualPrinter() : chosen, QPrinter::HighResolution);
    printer.setDocName(FileNameOf(job.Title)); // the system's dialog makes a file of it, too
    if (job.Printer == PdfFile && job.MaySave)
        printer.setOutputFileName(job.Title + ".pdf");
    if (pages.Count())
        printer.setPageOrientation(pages.Paper(1).width() > pages.Paper(1).height() ? QPageLayout::Landscape
                                                                                    : QPageLayout::Portrait);
    printer.setFromTo(1, std::max(1, pages.Count()));
    printer.setCopyCount(job.Copies);
    if (!ChoosePrinter(printer, ask))
        return false;
    if (!job.MaySave && !printer.outputFileName().isEmpty()) { // the system's dialog offers files as well
        ShowMessageBox({.Text = "You don't have permission to save this as a file.", .Type = TMsgType::Error});
        return false;
    }
    if (printer.pageRanges().toRangeList().size() > 1) { // what was printed is told from one page to another
        ShowMessageBox({.Text = "Please enter one range of pages, such as 3-5."});
        return false;
    }
    const bool range = printer.printRange() == QPrinter::PageRange;
    const int first = range ? std::max(1, printer.fromPage()) : 1;
    const int last = range ? std::min(printer.toPage(), pages.Count()) : pages.Count();
    const WaitCursor hourglass;
    const std::vector<int> wanted = PagesToPrint(job, printer, first, last);
    const int printed = pages.Print(printer, wanted);
    if (printed > 0)
        Fire(job.Done, first, *std::max_element(wanted.begin(), wanted.begin() + printed));
    if (printed < int(wanted.size()))
        ShowMessageBox(
            {.Text = printed ? QString("Only %1 of %2 pages were sent to the printer.").arg(printed).arg(wanted.size())
                             : QString("The printer %1 is not accepting pages.").arg(printer.printerName()),
             .Type = TMsgType::Error});
    return printed > 0;
}
