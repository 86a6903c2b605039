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
#include <algorithm>
#include <deque>

namespace
{
constexpr char ownLines[] = "BOGUS_LOOKUP_SELECTION"; // no procedure: the parameters are the lines themselves
constexpr QLatin1StringView Between(" - ");           // a code and its description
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
    const QString title = "Lookup Selection";
    if (FRequest.Caption.isEmpty() || FRequest.Caption.compare(title, Qt::CaseInsensitive) == 0)
        FRequest.Caption =
            request.Label.trimmed().isEmpty() ? title : "Lookup " + NoAmpersand(request.Label).remove(':');
    if (FRequest.CurrentValue.startsWith(u'*'))
        FRequest.CurrentValue.remove(0, 1);
    SetScreenID(request.ScreenId);
    FClearMenuItem->SetVisible(request.MayClear);
    if (request.Procedure == QLatin1String(ownLines)) {
        FLines = request.Parameters.split("\\n", Qt::SkipEmptyParts);
        const bool haveCodes = std::ranges::any_of(FLines, [](const QString &line) { return line.contains(Between); });
        viewGridSQL->SetJexSQLProcedure(haveCodes ? "GRID_LOOKUP_IOCODEDESCRIPTION" : "GRID_LOOKUP_LITERAL");
        viewGridSQL->SetColumns(haveCodes ? QStringList{"Code", "Description"} : QStringList{"Text"});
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

void TfrmLookUp::ShowLines()
{
    TStringGrid &grid = viewGridSQL->Grid();
    viewGridSQL->SetRowCount(int(FLines.size()));
    for (int row = 1; row <= FLines.size(); ++row) {
        const QString &line = FLines[row - 1];
        const qsizetype end = grid.ColCount() > 2 ? line.indexOf(Between) : -1;
        grid.SetCell(1, row, end < 0 ? line : line.left(end));
        if (end >= 0)
            grid.SetCell(2, row, line.mid(end + Between.size()));
    }
    grid.SetSortMark(-1);
    EnableDisable();
}

void TfrmLookUp::mnuRefreshClick()
{
    if (FRequest.Procedure == QLatin1String(ownLines))
        ShowLines();
    else
        TBaseViewGridForm::mnuRefreshClick();
    viewGridSQL->setFocus();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(FormatNumber(",0", count) + (count == 1 ? " Item" : " Items"));
    const int line = int(FLines.indexOf(FRequest.CurrentValue)) + 1;
    if (const int row = line > 0 ? line : viewGridSQL->Grid().FindRow(1, FRequest.CurrentValue); row > 0) {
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
    if (!FLines.isEmpty())
        FCode = FLines[viewGridSQL->GetRow() - 1];
    else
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

static bool LookupInto(TJexxEdit &field, const char *procedure, const QString &parameters)
{
    const auto chosen = LookupSelection({.Label = field.GetLabel(),
                                         .CurrentValue = field.GetEditText(),
                                         .ScreenId = "IO02",
                                         .Caption = {},
                                         .Parameters = parameters,
                                         .Procedure = procedure});
    if (chosen)
        field.SetEditText(*chosen);
    field.Box()->setCursorPosition(0);
    return chosen && !chosen->isEmpty();
}

bool LookupTitle(TJexxEdit &field)
{
    return LookupInto(field, "GRID_LOOKUP_LITERAL", Sql("?", "IO_Title"));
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
    const QString statement = name == u"CONTACTEVENTMASTER"
                                  ? QString("SELECT EVENT_ID, DESCRIPTION FROM CONTACTEVENTMASTER ORDER BY EVENT_ID")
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
