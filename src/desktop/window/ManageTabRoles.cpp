#include "desktop/window/ManageTabRoles.h"

#include "desktop/window/AddInternetSite.h"
#include "desktop/window/RoleTabs.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include "screens/register/ScreenRegister.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QVBoxLayout>

namespace
{
// The kinds of lines that are more than a screen's name, in the order of TSiteType.
struct SiteLine {
    const char *Kind, *Separator, *End, *Screen;
};
constexpr SiteLine Sites[] = {{"IE", ", ", "", "Internet"},
                              {"OM", ", ", ",\"\",\"\"", "Temp Order Master"},
                              {"OC", ",", ",\"\"", "Career Order Master"},
                              {"DV", ",", ",\"\"", "Division Master"}};

int SiteOfScreen(const QString &name)
{
    for (int i = 0; i < int(std::size(Sites)); ++i)
        if (name.contains(QLatin1String(Sites[i].Screen)))
            return i;
    return -1;
}
} // namespace

QString ShownTabLine(const QString &line)
{
    const QStringList fields = TabFields(line);
    if (line.startsWith(u'"'))
        for (std::size_t i = 0; i < std::size(Sites); ++i)
            if (fields.value(0).compare(QLatin1String(Sites[i].Kind), Qt::CaseInsensitive) == 0)
                return fields.value(1) + QLatin1String(RoleTabDelimiters[i]) + fields.value(2);
    return line;
}

QString StoredTabLine(const QString &shown)
{
    for (std::size_t i = 0; i < std::size(Sites); ++i) {
        const QLatin1StringView delimiter(RoleTabDelimiters[i]);
        const qsizetype at = shown.indexOf(delimiter);
        if (at < 0)
            continue;
        const auto quoted = [](QString text) { return u'"' + text.replace(u'"', u'\'') + u'"'; };
        return quoted(QLatin1String(Sites[i].Kind)) + QLatin1String(Sites[i].Separator) + quoted(shown.left(at)) +
               u',' + quoted(shown.mid(at + delimiter.size())) + QLatin1String(Sites[i].End);
    }
    return shown;
}

TfrmManageTabRoles::TfrmManageTabRoles(QWidget *parent) : TBaseOKCancelForm(parent)
{
    setObjectName("frmManageTabRoles");
    SetCaption("Manage Role Tabs");
    CheckForChanges();
    FAvailable = TabScreenNames();

    auto *all = new QVBoxLayout(Content());
    all->setSpacing(Scaled(10, this));
    all->addWidget(pdcbRole, 0, Qt::AlignLeft);
    auto *lists = new QHBoxLayout;
    lists->setSpacing(Scaled(12, this));
    all->addLayout(lists, 1);
    const auto column = [&](const char *title, QListWidget *list) {
        auto *part = new QVBoxLayout;
        part->addWidget(new QLabel(title, this));
        part->addWidget(list);
        lists->addLayout(part, 1);
    };
    column("Available Screens", lbAvailable);
    auto *middle = new QVBoxLayout;
    lists->addLayout(middle);
    middle->addStretch();
    const auto button = [&](QBoxLayout *place, TJexButton *control, const char *caption, std::function<void()> click) {
        control->setText(caption);
        control->SetOnClick(std::move(click));
        place->addWidget(control);
    };
    button(middle, btnAdd, "&Add Screen", [this] { AddScreen(); });
    button(middle, btnRemove, "&Remove Screen", [this] { RemoveScreen(); });
    middle->addSpacing(Scaled(16, this));
    button(middle, btnMoveUp, "Move &Up", [this] { Move(-1); });
    button(middle, btnMoveDown, "Move &Down", [this] { Move(+1); });
    middle->addStretch();
    column("Selected Screens", lbSelected);
    auto *end = new QHBoxLayout;
    all->addLayout(end);
    end->addStretch();
    button(end, btnApply, "App&ly", [this] { Apply(); });
    button(end, btnCancelChanges, "Ca&ncel Changes", [this] { ReadScreens(); });

    pdcbRole->SetLabel("Role");
    pdcbRole->SetEditControlWidth(140);
    pdcbRole->AllowClear = false;
    pdcbRole->A_IncludeWhenSave = false;
    QStringList roles = RoleNames();
    roles.removeAll(QLatin1String(PersonalRole));
    pdcbRole->SetItems(roles);
    pdcbRole->BoxOnChange = [this] { ReadScreens(); };
    On(lbAvailable, &QListWidget::itemDoubleClicked, [this] { AddScreen(); });
    On(lbSelected, &QListWidget::itemDoubleClicked, [this] { RemoveScreen(); });
    On(lbSelected, &QListWidget::currentRowChanged, [this] { EnableButtons(); });
    resize(Scaled(720, this), Scaled(480, this));
}

void TfrmManageTabRoles::PersonalRoleOnly()
{
    FPersonal = true;
    pdcbRole->SetItems({QLatin1String(PersonalRole)});
    for (const auto &[name, loader] : {std::pair("Temp Order Master", TLoader::LoadOrderMasterForm),
                                       std::pair("Career Order Master", TLoader::LoadOrderCareerMasterForm),
                                       std::pair("Division Master", TLoader::LoadDivisionMasterForm)})
        if (FindScreen(loader))
            FAvailable << name;
    FAvailable.sort();
}

void TfrmManageTabRoles::FormShow()
{
    TBaseOKCancelForm::FormShow();
    SetVisible(pnlLeftMenu, !Docked()); // the setup around it has the same commands and keys
    SetKeyPreview(!Docked());
    pdcbRole->SetItemIndex(0);
    ReadScreens();
}

void TfrmManageTabRoles::ReadScreens()
{
    QStringList available = FAvailable;
    lbSelected->clear();
    for (const QString &line : TabLines(pdcbRole->GetEditText())) {
        lbSelected->addItem(ShownTabLine(line.trimmed()));
        if (SiteOfScreen(line) < 0)
            available.removeAll(line.trimmed());
    }
    lbAvailable->clear();
    lbAvailable->addItems(available);
    lbAvailable->setCurrentRow(0);
    lbSelected->setCurrentRow(0);
    SetChanged(false);
}

void TfrmManageTabRoles::AddScreen()
{
    const QListWidgetItem *chosen = lbAvailable->currentItem();
    if (!chosen)
        return;
    QString line = chosen->text();
    if (const int site = SiteOfScreen(line); site >= 0) {
        const auto dialog = MakeDialog<TAddInternetSite>();
        dialog->SetScreenType(TSiteType(site));
        if (dialog->ShowModal() != mrOk)
            return;
        line = dialog->GetResult();
    } else {
        delete lbAvailable->takeItem(lbAvailable->currentRow());
    }
    lbSelected->addItem(line);
    lbSelected->setCurrentRow(lbSelected->count() - 1);
    SetChanged(true);
}

void TfrmManageTabRoles::RemoveScreen()
{
    const int row = lbSelected->currentRow();
    if (row < 0)
        return;
    const std::unique_ptr<QListWidgetItem> removed(lbSelected->takeItem(row));
    if (FAvailable.contains(removed->text()) && lbAvailable->findItems(removed->text(), Qt::MatchExactly).isEmpty()) {
        lbAvailable->addItem(removed->text());
        lbAvailable->sortItems();
    }
    lbSelected->setCurrentRow(std::min(row, lbSelected->count() - 1));
    SetChanged(true);
}

void TfrmManageTabRoles::Move(int step)
{
    const int row = lbSelected->currentRow(), to = row + step;
    if (row < 0 || to < 0 || to >= lbSelected->count())
        return;
    lbSelected->insertItem(to, lbSelected->takeItem(row));
    lbSelected->setCurrentRow(to);
    SetChanged(true);
}

void TfrmManageTabRoles::SetChanged(bool changed)
{
    FChanged = changed;
    EnableButtons();
}

void TfrmManageTabRoles::EnableButtons()
{
    btnAdd->setEnabled(lbAvailable->count() > 0);
    btnRemove->setEnabled(lbSelected->count() > 0);
    btnMoveUp->setEnabled(lbSelected->currentRow() > 0);
    btnMoveDown->setEnabled(lbSelected->currentRow() >= 0 && lbSelected->currentRow() < lbSelected->count() - 1);
    btnApply->setEnabled(FChanged);
    btnCancelChanges->setEnabled(FChanged);
    pdcbRole->SetEn(!FChanged && !FPersonal);
}

void TfrmManageTabRoles::Apply()
{
    const auto [first, last] = GetRoleIndexes(pdcbRole->GetEditText());
    const SqlValue user = FPersonal ? SqlValue(User.ID) : SqlValue(nullptr);
    Transaction transaction(*db1);
    QString old = Sql("DELETE FROM OwnTabs where sequencekey between ? AND ?", first, last);
    if (FPersonal)
        old += Sql(" AND USERKEY = ?", User.ID);
    db1->ExecuteCommand(old);
    for (int row = 0; row < lbSelected->count(); ++row)
        db1->ExecuteCommand(Sql("INSERT INTO OwnTabs ([SequenceKey], [UserKey], [LineData]) VALUES ( ?, ?, ? )",
                                first + row, user, StoredTabLine(lbSelected->item(row)->text())));
    transaction.Commit();
    FApplied = true;
    SetChanged(false);
}

bool TfrmManageTabRoles::Save()
{
    if (FChanged)
        Apply();
    return true;
}

static const ScreenEntered entered{{.Loader = TLoader::ShowManageTabRoles,
                                    .ScreenID = "AD01",
                                    .Open = [](const TOpenRequest &) { MakeDialog<TfrmManageTabRoles>()->ShowModal(); },
                                    .Sample = {.Key = {}, .Modal = true},
                                    .Needs = {&TUser::IsAdministrator}, // everybody's tabs: the server asks, too
                                    .Level = stReadWriteChange}};
