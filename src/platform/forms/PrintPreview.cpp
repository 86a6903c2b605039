#include "platform/forms/PrintPreview.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include <QApplication>
#include <QLabel>
#include <QPrintDialog>
#include <QPrintPreviewWidget>
#include <QPrinter>
#include <QToolBar>
#include <QVBoxLayout>

namespace
{
void Prepare(QPrinter &printer, const TPrintJob &job)
{
    printer.setDocName(job.Title);
    printer.setPageOrientation(job.Landscape ? QPageLayout::Landscape : QPageLayout::Portrait);
    printer.setPageMargins(QMarginsF(12, 12, 12, 12), QPageLayout::Millimeter);
}

class TfrmPrintPreview : public TForm
{
public:
    explicit TfrmPrintPreview(const TPrintJob &job) : FJob(job) {}

    void Design() override
    {
        SetCaption(FJob.Title);
        Prepare(FPrinter, FJob);
        FPreview = new QPrintPreviewWidget(&FPrinter, this);
        On(FPreview, &QPrintPreviewWidget::paintRequested, [this](QPrinter *printer) { FJob.Paint(*printer); });
        On(FPreview, &QPrintPreviewWidget::previewChanged, [this] { ShowPage(); });

        auto *tools = Own<QToolBar>("Tools");
        tools->setIconSize({Scaled(18, this), Scaled(18, this)});
        const auto tool = [&](const char *icon, const char *hint, std::function<void()> work) {
            On(tools->addAction(QIcon(QString(":/forms/%1.svg").arg(icon)), hint), &QAction::triggered,
               std::move(work));
        };
        tool("print", "Print", [this] { PrintNow(FJob); });
        tools->addSeparator();
        tool("first", "First Page", [this] { GoTo(1); });
        tool("previous", "Previous Page", [this] { GoTo(FPreview->currentPage() - 1); });
        tools->addWidget(FPage);
        tool("next", "Next Page", [this] { GoTo(FPreview->currentPage() + 1); });
        tool("last", "Last Page", [this] { GoTo(FPreview->pageCount()); });
        tools->addSeparator();
        tool("zoomout", "Smaller", [this] { FPreview->zoomOut(); });
        tool("zoomin", "Larger", [this] { FPreview->zoomIn(); });

        auto *layout = new QVBoxLayout(this);
        layout->setSpacing(0);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(tools);
        layout->addWidget(FPreview, 1);
        resize(Scaled(860, this), Scaled(700, this));
        SetKeyPreview(true);
    }
    void FormShow() override { FPreview->fitToWidth(); }
    void FormKeyDown(int &key, Qt::KeyboardModifiers) override
    {
        if (key == Qt::Key_Escape)
            Close();
        else if (key == Qt::Key_PageDown || key == Qt::Key_PageUp)
            GoTo(FPreview->currentPage() + (key == Qt::Key_PageDown ? 1 : -1));
        else
            return;
        key = 0;
    }

private:
    void GoTo(int page)
    {
        FPreview->setCurrentPage(std::clamp(page, 1, std::max(1, FPreview->pageCount())));
        ShowPage();
    }
    void ShowPage()
    {
        FPage->setText(QString("  Page %1 of %2  ").arg(FPreview->currentPage()).arg(FPreview->pageCount()));
    }

    TPrintJob FJob;
    QPrinter FPrinter{QPrinter::HighResolution};
    QPrintPreviewWidget *FPreview = nullptr;
    QLabel *FPage = Own<QLabel>("lblPage");
};
} // namespace

void ShowPrintPreview(const TPrintJob &job)
{
    MakeDialog<TfrmPrintPreview>(job)->ShowModal();
}

bool PrintNow(const TPrintJob &job)
{
    QPrinter printer(QPrinter::HighResolution);
    Prepare(printer, job);
    QPrintDialog dialog(&printer, QApplication::activeWindow());
    if (dialog.exec() != QDialog::Accepted)
        return false;
    job.Paint(printer);
    return true;
}
