#include "desktop/window/ExternalPrograms.h"

#include "desktop/workstation/Workstation.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QGridLayout>

TfrmExternalPrograms::TfrmExternalPrograms(QWidget *parent) : TBForm(parent)
{
    setObjectName("frmExternalPrograms");
}

void TfrmExternalPrograms::Design()
{
    SetCaption("External Programs");
    auto *rows = new QGridLayout(this);
    rows->setContentsMargins(Scaled(40, this), Scaled(32, this), Scaled(24, this), Scaled(24, this));
    rows->setVerticalSpacing(Scaled(16, this));
    rows->setHorizontalSpacing(Scaled(14, this));
    rows->setColumnStretch(1, 1);
    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.6);
    for (int row = 0; row < Count; ++row) {
        Program &program = FPrograms[std::size_t(row)];
        program = {new QToolButton(this), new TJexHoverLabel(this)};
        Adopt(program.Button, QString("sbProgram%1").arg(row + 1));
        Adopt(program.Label, QString("lblProgram%1").arg(row + 1));
        program.Button->setAutoRaise(true);
        program.Button->setIconSize(QSize(32, 32) * Scaled(10, this) / 10);
        program.Label->setFont(large);
        const auto start = [row] {
            StartProgram(WorkStation.ProgramPaths[std::size_t(row)], WorkStation.ProgramParameters[std::size_t(row)]);
        };
        On(program.Button, &QToolButton::clicked, start);
        program.Label->SetOnClick(start);
        rows->addWidget(program.Button, row, 0);
        rows->addWidget(program.Label, row, 1, Qt::AlignLeft | Qt::AlignVCenter);
    }
    lblNone->setWordWrap(true);
    rows->addWidget(lblNone, Count, 0, 1, 2);
    rows->setRowStretch(Count + 1, 1);
    resize(Scaled(480, this), Scaled(360, this));
}

void TfrmExternalPrograms::FormShow()
{
    TBForm::FormShow();
    ShowPrograms();
    const auto first = std::ranges::find_if(FPrograms, [](const Program &program) { return Visible(program.Button); });
    if (first != FPrograms.end())
        first->Button->setFocus();
}

void TfrmExternalPrograms::RecordSaved(const QString &screenId, const QString &)
{
    if (screenId == u"RE01") // the workstation's setup has others
        ShowPrograms();
}

void TfrmExternalPrograms::ShowPrograms()
{
    SetVisible(lblNone, std::ranges::all_of(WorkStation.ProgramPaths, &QString::isEmpty));
    for (std::size_t row = 0; row < Count; ++row) {
        const QString path = WorkStation.ProgramPaths[row], name = WorkStation.ProgramDescriptions[row];
        FPrograms[row].Label->SetCaption(path.isEmpty() || !name.isEmpty() ? (path.isEmpty() ? QString() : name)
                                                                           : path);
        SetVisible(FPrograms[row].Label, !path.isEmpty());
        GetProgramIcon(path, FPrograms[row].Button);
    }
}

void LoadExternalPrograms()
{
    OpenInQueue<TfrmExternalPrograms>([](auto &) { return true; }, [](auto &) {});
}

static const ScreenEntered entered({TLoader::LoadExternalPrograms, ForEverybody,
                                    [](const TOpenRequest &) { LoadExternalPrograms(); }});
