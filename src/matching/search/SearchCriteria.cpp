#include "matching/search/SearchCriteria.h"

#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "desktop/window/MainWindow.h"
#include "foundation/database/Database.h"
#include "matching/matching.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/SearchTips.h"

static const ScreenEntered Entered{
    {.Loader = TLoader::LoadFennickCriteriaForm, .ScreenID = "US01", .Open = [](const TOpenRequest &request) {
         LoadFennickCriteriaForm(request.Key, request.Context == u"ADVANCED");
     }}};

void LoadFennickCriteriaForm(const QString &searchKey, bool advanced)
{
    if (g_wq.NewWindow() < 0)
        return;
    const auto criteria = MakeDialog<TfrmFennickCriteria>(searchKey, advanced);
    criteria->ShowModal();
    if (!criteria->FoundSearchKey.isEmpty())
        LoadResultsScreen(criteria->FoundSearchKey, true);
}

std::optional<QString> AskSearchDescription()
{
    const auto description = AskText("Fennick", "Please enter a description for the search");
    return description && !description->trimmed().isEmpty() ? std::optional(description->trimmed().left(50))
                                                            : std::nullopt;
}

TfrmFennickCriteria::TfrmFennickCriteria(const QString &searchKey, bool advanced)
    : FSearchKey(searchKey), FAdvanced(advanced)
{
    SetScreenID("US01");
    SetCaption("Fennick - Criteria");
    mnuMain->Insert(2, "Search Tips", 0, ShowSearchTips)->SetVisible(HasSearchTips());
}

std::array<std::pair<TJexCheckbox *, bool TSearchScope::*>, 5> TfrmFennickCriteria::Places() const
{
    return {{{pdcbSearchActiveResume, &TSearchScope::ActiveResumes},
             {pdcbSearchArchiveResume, &TSearchScope::ArchivedResumes},
             {pdcbSearchBIO, &TSearchScope::Biographies},
             {pdcbSearchHistoryComment, &TSearchScope::Comments},
             {pdcbSearchAttachment, &TSearchScope::Attachments}}};
}

// ---- Design

void TfrmFennickCriteria::Design()
{
    Page page(Content());
    DesignText(page);
    DesignScope(page);
}

void TfrmFennickCriteria::DesignText(Page &page)
{
    const auto changed = [this] {
        ShowForm();
        SetControlFocus(rbAdvancedSearch->GetChecked() ? static_cast<QWidget *>(pdeBooleanSearch) : pdeQuickSearchText);
    };
    Page &basic = page.Group(" Search For ");
    basic.Add(rbBasicSearch, "&Basic").CaptionRight().InGroup(1).NotSaved().OnClick(changed);
    basic.Add(new QLabel, "This search will return items containing tax and accountant.\nExample : +tax +accountant");
    basic.Add(pdeQuickSearchText, "Find").Length(150).NotSaved().Width(420);
    basic.Add(rbAdvancedSearch, "&Advanced").CaptionRight().InGroup(1).NotSaved().OnClick(changed);
    basic.Add(pdeBooleanSearch, "Boolean Query").Length(150).Lines(3).NotSaved().Width(420);
    basic.Add(pdcbFreeTextQuery, "&Use Free Text Query").CaptionRight().NotSaved();
}

void TfrmFennickCriteria::DesignScope(Page &page)
{
    Page &places = page.Group(" Search In ");
    Page &resumes = places.Row(), &others = places.Row();
    resumes.Add(pdcbSearchActiveResume, "Active Resumes").CaptionRight().NotSaved();
    resumes.Add(pdcbSearchArchiveResume, "Archive Resumes").CaptionRight().NotSaved();
    resumes.Add(pdcbSearchBIO, "Biography").CaptionRight().NotSaved();
    others.Add(pdcbSearchHistoryComment, "History Comments").CaptionRight().NotSaved();
    others.Add(pdcbSearchAttachment, "Non-Resume Attachments").CaptionRight().NotSaved();
    auto *all = new TJexPopupMenu(this);
    const auto setAll = [this](bool tick) {
        for (const auto &[box, place] : Places())
            if (!box->isHidden())
                box->SetStateWithNoEvent(tick);
    };
    all->Add("Select &All", [=] { setAll(true); });
    all->Add("&Unselect All", [=] { setAll(false); });
    places.Widget()->setContextMenuPolicy(Qt::CustomContextMenu);
    On(places.Widget(), &QWidget::customContextMenuRequested,
       [=, widget = places.Widget()](const QPoint &place) { all->Popup(widget->mapToGlobal(place)); });

    Page &limits = page.Group(" Only ");
    limits.Add(pdcbUseApplicationDateRange, "Use Application Date Range").CaptionRight().NotSaved().OnClick([this] {
        ShowLimits();
    });
    limits.Add(pdmeAppDateStart, "Application Date Range").NotSaved();
    limits.Beside(pdmeAppDateEnd, "to ").NotSaved();
    limits.Add(pdcbUseEmployeeStatus, "Use Employee Status").CaptionRight().NotSaved().OnClick([this] {
        ShowLimits();
    });
    limits.Add(pdcbStatus, "Status").Codes("io_employeestatus").Sorted().NotSaved().Width(200);
}

// ---- Showing

void TfrmFennickCriteria::FormShow()
{
    TBaseOKCancelForm::FormShow();
    const bool searchesDocuments =
        db1->ExecuteCommand("SELECT COLUMNPROPERTY(OBJECT_ID('dbo.History'), 'AttachBinary', "
                            "'IsFulltextIndexed')") == u"1";
    for (TJexCheckbox *box : {pdcbSearchArchiveResume, pdcbSearchAttachment})
        SetVisible(box, searchesDocuments);
    FSearch = FSearchKey.isEmpty() ? TFennickSearch{.Form = FAdvanced ? TQueryForm::Advanced : TQueryForm::Basic}
                                   : GetFennickCriteria(FSearchKey);
    const bool isBasic = FSearch.Form == TQueryForm::Basic;
    (isBasic ? rbBasicSearch : rbAdvancedSearch)->SetStateWithNoEvent(true);
    pdeQuickSearchText->SetEditText(isBasic ? FSearch.PrettySearchText : QString());
    pdeBooleanSearch->SetMemoText(isBasic ? QString() : FSearch.PrettySearchText);
    pdcbFreeTextQuery->SetStateWithNoEvent(FSearch.Form == TQueryForm::FreeText);
    ShowScope(FSearchKey.isEmpty() ? TSearchScope{.ActiveResumes = true} : TSearchScope::FromText(FSearch.SearchType));
    ShowForm();
    SetControlFocus(isBasic ? static_cast<QWidget *>(pdeQuickSearchText) : pdeBooleanSearch);
}

void TfrmFennickCriteria::ShowForm()
{
    const bool advanced = rbAdvancedSearch->GetChecked();
    SetEnabled(pdeQuickSearchText, !advanced);
    SetEnabled(pdeBooleanSearch, advanced);
    SetEnabled(pdcbFreeTextQuery, advanced);
    if (advanced) {
        pdeQuickSearchText->Clear();
    } else {
        pdeBooleanSearch->Clear();
        pdcbFreeTextQuery->SetStateWithNoEvent(false);
    }
}

void TfrmFennickCriteria::ShowLimits()
{
    for (TJexxDate *date : {pdmeAppDateStart, pdmeAppDateEnd})
        SetEnabled(date, pdcbUseApplicationDateRange->GetChecked());
    SetEnabled(pdcbStatus, pdcbUseEmployeeStatus->GetChecked());
}

void TfrmFennickCriteria::ShowScope(const TSearchScope &scope)
{
    for (const auto &[box, place] : Places())
        box->SetStateWithNoEvent(scope.*place && !box->isHidden());
    pdcbUseApplicationDateRange->SetStateWithNoEvent(scope.ByApplication);
    pdmeAppDateStart->SetDate(scope.AppliedFrom);
    pdmeAppDateEnd->SetDate(scope.AppliedTo);
    pdcbUseEmployeeStatus->SetStateWithNoEvent(!scope.Status.isEmpty());
    LoadCombo(*pdcbStatus, scope.Status);
    ShowLimits();
}

TSearchScope TfrmFennickCriteria::Scope() const
{
    TSearchScope scope;
    for (const auto &[box, place] : Places())
        scope.*place = box->GetChecked();
    scope.ByApplication = pdcbUseApplicationDateRange->GetChecked();
    if (scope.ByApplication) {
        scope.AppliedFrom = pdmeAppDateStart->GetDate();
        scope.AppliedTo = pdmeAppDateEnd->GetDate();
    }
    if (pdcbUseEmployeeStatus->GetChecked())
        scope.Status = pdcbStatus->GetCDCode();
    return scope;
}

void TfrmFennickCriteria::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const QWidget *active = ActiveControl();
    if (shift == Qt::NoModifier && IsEnter(key) && active &&
        (pdeQuickSearchText->isAncestorOf(active) || pdeBooleanSearch->isAncestorOf(active)))
        key = Qt::Key_F9;
    TBaseOKCancelForm::FormKeyDown(key, shift);
}

// ---- Saving runs the search

bool TfrmFennickCriteria::MayBeSaved()
{
    const TSearchScope scope = Scope();
    if (scope.IsEmpty()) {
        ShowMessageBox({.Text = "Please check at least one of the \"Search In\" options"});
        SetControlFocus(pdcbSearchActiveResume);
        return false;
    }
    if (scope.AppliedTo.isValid() && scope.AppliedFrom > scope.AppliedTo)
        return Refuse("Please enter an end date that is not before the start date.", pdmeAppDateEnd);
    const bool advanced = rbAdvancedSearch->GetChecked();
    FSearch.PrettySearchText = advanced ? pdeBooleanSearch->GetMemoText() : pdeQuickSearchText->GetEditText();
    FSearch.SearchType = scope.Text();
    FSearch.Form = !advanced                         ? TQueryForm::Basic
                   : pdcbFreeTextQuery->GetChecked() ? TQueryForm::FreeText
                                                     : TQueryForm::Advanced;
    FoundSearchKey = RunNewSearch(FSearch);
    if (zOrez2 && !FoundSearchKey.isEmpty())
        zOrez2->RefreshRecentFennicks();
    return !FoundSearchKey.isEmpty();
}
