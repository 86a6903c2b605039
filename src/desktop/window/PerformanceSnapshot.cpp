#include "desktop/window/PerformanceSnapshot.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "foundation/values/Money.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Style.h"
#include "platform/system/IniFile.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QGridLayout>
#include <QVBoxLayout>

namespace
{
constexpr char SnapshotID[] = "SNAPSHOT", None[] = "(None)", AllUsers[] = "* - All Users", Gauges[] = "GAUGES";

QString SettingsFile()
{
    return GetReadWritePathUser() + "daduri.ini";
}

QString GaugeKey(int gauge)
{
    return QString("0%1").arg(gauge + 1);
}

// Payroll clerks and managers have none: a page of zeros tells them nothing.
bool HasFiguresOfTheirOwn(const QString &user)
{
    return db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM PERFORMANCE_SNAPSHOT WHERE UserKey = ? AND Value <> 0", user))
               .toInt() > 0;
}
} // namespace

TfrmPerformanceSnapShot::TfrmPerformanceSnapShot(QWidget *parent) : TBaseViewGridForm(parent)
{
    setObjectName("frmPerformanceSnapShot");
    SetCaption("Performance Snapshot");
    SetScreenID(SnapshotID);
    viewGridSQL->SetJexSQLProcedure("GRID_PERFORMANCE_SNAPSHOT");
    FSelectMenuItem->SetVisible(false);
    mnuMain->Insert(mnuMain->IndexOf(FRefreshMenuItem) + 1, "Settings", 0, [this] { ShowSettings(); });

    auto *all = static_cast<QVBoxLayout *>(Content()->layout());
    all->setContentsMargins(Scaled(10, this), Scaled(10, this), Scaled(10, this), 0);
    all->setSpacing(Scaled(8, this));
    pdcbUser->SetLabel("User");
    pdcbUser->SetCodes("CFG_UserProfile", ioCodeDescription);
    pdcbUser->SetEditControlWidth(240);
    pdcbUser->A_IncludeWhenSave = false;
    pdcbUser->BoxOnChange = [this] { ReadGauges(); };
    all->insertWidget(0, pdcbUser, 0, Qt::AlignLeft);

    lblNoGauges->setText("No data items have been selected for display from the Settings screen");
    auto *gauges = new QGridLayout;
    gauges->setHorizontalSpacing(Scaled(18, this));
    all->insertWidget(1, lblNoGauges);
    all->insertLayout(2, gauges);
    for (int i = 0; i < GaugeCount; ++i) {
        const bool isBar = i < BarCount;
        auto *dial = isBar ? new TBarGauge(this) : new TDialGauge(this);
        FGauges[std::size_t(i)] = {new QLabel(this), dial};
        Adopt(dial, QString("Gauge%1").arg(i + 1));
        // Two rows of bars at the left, the dials beside them.
        const int row = isBar ? i / 2 * 2 : 0, column = isBar ? i % 2 : 2 + i - BarCount;
        gauges->addWidget(FGauges[std::size_t(i)].Title, row, column);
        gauges->addWidget(dial, row + 1, column, isBar ? 1 : 3, 1);
    }
    gauges->setColumnStretch(4, 1);
    auto *title = new QLabel("Available Data Items", this);
    all->insertWidget(3, title);
    resize(Scaled(960, this), Scaled(620, this));
}

void TfrmPerformanceSnapShot::FormCreate()
{
    TBaseViewGridForm::FormCreate();
    FRefreshMenuItem->SetEnabled(User.IsAdministrator);
    FDataList = QStringList(None) +
                db1->GetOneColumn("SELECT Description512 FROM PERFORMANCE_SNAPSHOT_CONFIGURATION ORDER BY 1", 1);
    pdcbUser->AddItem(AllUsers, 0);
    if (HasFiguresOfTheirOwn(User.ID))
        pdcbUser->SelectCode(User.ID);
    if (pdcbUser->GetEditText().isEmpty())
        pdcbUser->SelectItem(AllUsers);
}

void TfrmPerformanceSnapShot::FormShow()
{
    TBaseViewGridForm::FormShow();
    Count();
}

void TfrmPerformanceSnapShot::mnuRefreshClick()
{
    if (User.IsAdministrator)
        Count();
}

// The day's first login has counted too: without today, and without a month's last day for ever.
void TfrmPerformanceSnapShot::Count()
{
    const WaitCursor hourglass;
    db1->ExecuteCommand("EXECUTE PERFORMANCE_SNAPSHOT_ALL");
    ReadGauges();
}

void TfrmPerformanceSnapShot::ReadGauges()
{
    viewGridSQL->SetJexSQLParameters(SqlValue(pdcbUser->GetCDCode().toUpper()).Text());
    viewGridSQL->RefreshSQL();

    TIniFile settings(SettingsFile());
    const QString section = OwnSection(settings, Gauges);
    bool any = false;
    for (int i = 0; i < GaugeCount; ++i) {
        const Gauge &gauge = FGauges[std::size_t(i)];
        const QString wanted = settings.ReadString(section, GaugeKey(i));
        const bool isChosen = !wanted.isEmpty() && wanted.compare(QLatin1String(None), Qt::CaseInsensitive) != 0;
        any |= isChosen;
        int row = isChosen ? viewGridSQL->GetRowCount() : 0;
        while (row > 0 && viewGridSQL->CellText("Description", row) != wanted)
            --row;
        SetVisible(gauge.Title, row > 0);
        SetVisible(gauge.Dial, row > 0);
        if (row == 0)
            continue;
        const Currency value = viewGridSQL->CellCurrency("Value", row),
                       most = viewGridSQL->CellCurrency("RangeHigh", row),
                       average = viewGridSQL->CellCurrency("RangeMarker1", row);
        const auto number = [](Currency money) { return money.ToString(4).toDouble(); };
        gauge.Title->setText(wanted);
        gauge.Dial->SetScale((i < BarCount ? BarScale : DialScale)(number(value), number(most), number(average)));
        SetHint(gauge.Dial,
                QString("%1 / Value = %2 / Average = %3").arg(wanted, JexFormatCurr(value), JexFormatCurr(average)));
    }
    SetVisible(lblNoGauges, !any);
}

void TfrmPerformanceSnapShot::ShowSettings()
{
    const auto dialog = MakeDialog<TFormSnapshotSettings>();
    dialog->SetDataItems(FDataList);
    if (dialog->ShowModal() == mrOk)
        ReadGauges();
}

// ---- Settings

TFormSnapshotSettings::TFormSnapshotSettings(QWidget *parent) : TBaseOKCancelForm(parent)
{
    setObjectName("FormSnapshotSettings");
    SetCaption("Snapshot Settings");
    Page page(Content());
    for (int i = 0; i < int(FCombos.size()); ++i) {
        const bool isBar = i < TfrmPerformanceSnapShot::BarCount;
        auto *combo = Own<TJexCombo>(("pdcbGauge" + QByteArray::number(i + 1)).constData());
        FCombos[std::size_t(i)] = combo;
        page.Add(combo, QString("%1 Gauge %2")
                            .arg(isBar ? "Line" : "Circle")
                            .arg(isBar ? i + 1 : i + 1 - TfrmPerformanceSnapShot::BarCount))
            .Width(320)
            .NotSaved();
    }
}

void TFormSnapshotSettings::SetDataItems(const QStringList &items)
{
    TIniFile settings(SettingsFile());
    const QString section = OwnSection(settings, Gauges);
    for (int i = 0; i < int(FCombos.size()); ++i) {
        FCombos[std::size_t(i)]->SetItems(items);
        FCombos[std::size_t(i)]->SelectItem(settings.ReadString(section, GaugeKey(i)));
    }
}

bool TFormSnapshotSettings::Save()
{
    TIniFile settings(SettingsFile());
    const QString section = OwnSection(settings, Gauges);
    for (int i = 0; i < int(FCombos.size()); ++i)
        settings.WriteString(section, GaugeKey(i), FCombos[std::size_t(i)]->GetEditText());
    return settings.Save() || Refuse("The settings could not be saved. Please check whether the disk is full.");
}

static const ScreenEntered entered({TLoader::ShowPerformanceSnapshot, SnapshotID, [](const TOpenRequest &) {
                                        OpenInQueue<TfrmPerformanceSnapShot>([](auto &) { return true; },
                                                                             [](auto &) {});
                                    }});
