#include "screens/lookups/LookupSelection.h"

#include "controls/fields/JexxEdit.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "platform/forms/Style.h"
#include "screens/register/WindowQueue.h"

#include <QCoreApplication>
#include <deque>

namespace
{
constexpr char ownLines[] = "BOGUS_LOOKUP_SELECTION"; // no procedure: the parameters are the lines themselves
} // namespace

TfrmLookUp::TfrmLookUp(QWidget *parent) : TBaseViewGridForm(parent)
{
    setMinimumSize(Scaled(500, this), Scaled(200, this));
    resize(Scaled(560, this), Scaled(520, this));
    FClearMenuItem = mnuMain->Insert(mnuMain->IndexOf(FSelectMenuItem) + 1, "Clear", 0, [this] {
        FCode.clear();
        TBaseViewGridForm::mnuSelectClick();
    });
    FRefreshMenuItem->SetVisible(false);
    viewGridSQL->SetSaveCurrentSortOrder(false);
}

void TfrmLookUp::Initialize(const ControlHooks::LookupRequest &request)
{
    FRequest = request;
    const QString title = QStringLiteral("Lookup Selection");
    if (FRequest.Caption.isEmpty() || FRequest.Caption.compare(title, Qt::CaseInsensitive) == 0)
        FRequest.Caption =
            request.Label.trimmed().isEmpty() ? title : "Lookup " + NoAmpersand(request.Label).remove(':');
    if (FRequest.CurrentValue.startsWith(u'*'))
        FRequest.CurrentValue.remove(0, 1);
    SetScreenID(request.ScreenId);
    FClearMenuItem->SetVisible(request.MayClear);
    if (request.Procedure == QLatin1String(ownLines)) {
        viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_LITERAL");
        viewGridSQL->SetColumns({"Text"});
    } else {
        viewGridSQL->SetJexSQLProcedure(request.Procedure);
        viewGridSQL->SetJexSQLParameters(request.Parameters);
    }
}

void TfrmLookUp::FormShow()
{
    TBaseViewGridForm::FormShow();
    const WaitCursor wait;
    mnuRefreshClick();
    SetCaption(FRequest.Caption);
    if (std::exchange(FFirstRefresh, false))
        FitHeight();
}

void TfrmLookUp::ShowLines(const QString &lines)
{
    const QStringList items = QString(lines).split("\\n", Qt::SkipEmptyParts);
    viewGridSQL->SetRowCount(int(items.size()));
    for (int row = 1; row <= items.size(); ++row)
        viewGridSQL->Grid().SetCell(1, row, items[row - 1]);
    EnableDisable();
}

void TfrmLookUp::mnuRefreshClick()
{
    if (FRequest.Procedure == QLatin1String(ownLines))
        ShowLines(FRequest.Parameters);
    else
        TBaseViewGridForm::mnuRefreshClick();
    viewGridSQL->setFocus();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(FormatNumber(",0", count) + (count == 1 ? " Item" : " Items"));
    if (const int row = viewGridSQL->Grid().FindRow(1, FRequest.CurrentValue); row > 0) {
        viewGridSQL->SetRow(row);
        viewGridSQL->Grid().CenterRow(row);
    }
}

// A short list stands in a small window.
void TfrmLookUp::FitHeight()
{
    const int rows = viewGridSQL->GetRowCount();
    if (rows > 18 || WindowState() != TWindowState::Normal)
        return;
    resize(width(), std::max(minimumHeight(), (rows + 4) * viewGridSQL->Grid().RowHeight()));
}

void TfrmLookUp::mnuSelectClick()
{
    const TStringGrid &grid = viewGridSQL->Grid();
    const QString first = grid.Cell(1, viewGridSQL->GetRow()).trimmed();
    if (first.isEmpty())
        return;
    const QString id = GetScreenID().toUpper();
    const bool codeAlone = id == u"BC01" || id == u"IO02" || grid.ColCount() < 3 || first == u"(ALL)";
    FCode = codeAlone ? first : first + " - " + grid.Cell(2, viewGridSQL->GetRow()).trimmed();
    TBaseViewGridForm::mnuSelectClick();
}

std::optional<QString> LookupSelection(const ControlHooks::LookupRequest &request)
{
    if (g_wq.NewWindow() < 0)
        return std::nullopt;
    const auto list = MakeDialog<TfrmLookUp>();
    list->Initialize(request);
    return list->ShowModal() == mrOk ? std::optional(list->Code()) : std::nullopt;
}

static void OfferLookupSelection()
{
    ControlHooks::LookupSelection = LookupSelection;
}
Q_COREAPP_STARTUP_FUNCTION(OfferLookupSelection)

static void LookupInto(TJexxEdit &field, const char *procedure, const QString &parameters)
{
    const auto chosen = LookupSelection({.Label = field.GetLabel(),
                                         .CurrentValue = field.GetEditText(),
                                         .ScreenId = "IO02",
                                         .Caption = {},
                                         .Parameters = parameters,
                                         .Procedure = procedure});
    if (chosen)
        field.SetEditText(*chosen);
}

void LookupTitle(TJexxEdit &field)
{
    LookupInto(field, "GRID_LOOKUP_LITERAL", Sql("?", "IO_Title"));
}

void LoadEmailAddresses(TJexxEdit &link, const QString &orderId)
{
    LookupInto(link, "GRID_vwGetEmailAddressesForWEB", Sql("?", orderId));
}

// ---- Code lists

const QList<TCode> &ReadFromTable(const QString &table)
{
    struct List {
        QString Table;
        QList<TCode> Codes;
    };
    constexpr std::size_t atMost = 3;
    static std::deque<List> lists; // the oldest first
    const QString name = table.trimmed().toUpper();
    for (const List &list : lists)
        if (list.Table == name)
            return list.Codes;

    List list{name, {}};
    const QString statement =
        name == u"CONTACTEVENTMASTER"
            ? QStringLiteral("SELECT EVENT_ID, DESCRIPTION FROM CONTACTEVENTMASTER ORDER BY EVENT_ID")
            : Sql("EXECUTE JexCOD_ListCodeDesc ?", table.trimmed());
    for (const QStringList &row : db1->GetRows(statement))
        if (row.size() > 1 && !row[1].isEmpty())
            list.Codes << TCode{row[0], row[1]};
    if (lists.size() == atMost)
        lists.pop_front();
    lists.push_back(std::move(list));
    return lists.back().Codes;
}

QString GetLocalValue(const QString &table, const QString &code)
{
    const QList<TCode> &codes = ReadFromTable(table);
    for (auto i = codes.crbegin(); i != codes.crend(); ++i)
        if (i->Code.compare(code.trimmed(), Qt::CaseInsensitive) == 0)
            return i->Description;
    return {};
}
