#include "employees/master/Biography.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/SpellCheck.h"
#include "controls/layout/JexPopupMenu.h"
#include "employees/resumes/Resume.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Paths.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/Picture.h"
#include "platform/forms/RichEditor.h"
#include "platform/forms/Style.h"
#include "platform/system/SaveFile.h"

#include <QBuffer>
#include <QFileDialog>
#include <QLabel>
#include <QMouseEvent>
#include <QSplitter>
#include <QVBoxLayout>

namespace
{
constexpr struct {
    const char *Caption, *Subject;
} QuickViews[] = {
    {"&Brief", "Chunky"},        {"&Interview", "Interview"}, {"&Summary", "Interview Summary"}, {"S&kills", "Skill"},
    {"&Tests", "TestScore"},     {"&History", "History"},     {"&Assigns", "Assignment"},        {"&Merit", "Merit"},
    {"E&ducation", "Education"}, {"Emp&loyers", "Emppemp"},   {"Crede&ntials", "Credentials"}};

// Of the last picture that was loaded or saved, the first time the person's documents.
QString &PictureFolder()
{
    static QString folder = PathDocuments();
    return folder;
}
} // namespace

TBiographyPage::TBiographyPage(TForm &screen, TTabSheet *page) : FScreen(screen)
{
    Design(page);
    MakeMenus();
}

void TBiographyPage::Design(TTabSheet *page)
{
    FImage = FScreen.Own<QLabel>("ImagePanel");
    FImage->setFixedSize(Scaled(200, page), Scaled(220, page));
    FImage->setFrameShape(QFrame::StyledPanel);
    FImage->setAlignment(Qt::AlignCenter);
    FPictureName = FScreen.Own<QLabel>("EmployeePictureName");
    FPictureName->setMaximumWidth(Scaled(200, page));
    FPublishPicture = FScreen.Own<TJexCheckbox>("pdcbPublishPicture");
    FPublishBio = FScreen.Own<TJexCheckbox>("pdcbPublishBio");
    FPublishPicture->SetLabel("OK To Publish Picture");
    FPublishBio->SetLabel("OK To Publish Bio");
    for (TJexCheckbox *box : {FPublishPicture, FPublishBio}) {
        box->A_IncludeWhenSave = false;
        box->SetLabLeft(false);
    }
    FQuickView = FScreen.Own<QPlainTextEdit>("memQuickView");
    FQuickView->setReadOnly(true);
    FText = FScreen.Own<TRichEdit>("BIORTF");
    FText->setReadOnly(true);
    FText->setPlaceholderText("There is no biography yet. Right-click to write one.");

    auto *left = new QVBoxLayout;
    left->addWidget(FImage);
    left->addWidget(FPictureName);
    left->addWidget(FPublishPicture);
    left->addWidget(FPublishBio);
    left->addStretch();
    auto *buttons = new QVBoxLayout;
    buttons->setSpacing(Scaled(3, page));
    for (const auto &[caption, subject] : QuickViews) {
        auto *button = new TJexButton(page);
        button->setText(caption);
        button->SetOnClick([this, subject = QString(subject)] { ShowQuickView(subject); });
        button->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed); // all as wide as the widest
        buttons->addWidget(button);
    }
    buttons->addStretch();
    auto *upper = new QWidget;
    auto *line = new QHBoxLayout(upper);
    line->setContentsMargins(0, 0, 0, 0);
    line->addLayout(left);
    line->addLayout(buttons);
    line->addWidget(FQuickView, 1);
    auto *halves = new QSplitter(Qt::Vertical);
    halves->addWidget(upper);
    halves->addWidget(FText);
    halves->setStretchFactor(1, 1);
    halves->setChildrenCollapsible(false);
    (new QVBoxLayout(page))->addWidget(halves);
}

void TBiographyPage::MakeMenus()
{
    const auto show = [](QWidget *over, TJexPopupMenu *menu) {
        over->setContextMenuPolicy(Qt::CustomContextMenu);
        On(over, &QWidget::customContextMenuRequested,
           [over, menu](const QPoint &place) { menu->Popup(over->mapToGlobal(place)); });
    };
    auto *picture = new TJexPopupMenu(FImage);
    QAction *load = picture->Add("Load Picture", [this] { LoadPicture(); });
    QAction *save = picture->Add("Save Picture", [this] { SavePicture(); });
    QAction *clear = picture->Add("Clear Picture", [this] { ClearPicture(); });
    picture->OnPopup = [this, load, save, clear] {
        load->setEnabled(FMayChange);
        save->setEnabled(HasPicture());
        clear->setEnabled(FMayChange && HasPicture());
    };
    show(FImage, picture);

    auto *text = new TJexPopupMenu(FText);
    QAction *edit = text->Add("Edit Biography", [this] { Edit(); });
    text->Add("&Copy", [this] { FText->copy(); });
    QAction *spelling = text->Add("Check Spelling", [this] { CheckSpelling(); });
    spelling->setVisible(User.MSWordAccessOK);
    text->OnPopup = [this, edit, spelling] {
        edit->setEnabled(FMayChange && Allows("EZ01"));
        spelling->setEnabled(FMayChange && IsPresent());
    };
    show(FText, text);
    FText->OnDblClick = [text, edit] {
        text->OnPopup(); // may the user?
        edit->trigger();
    };
}

// ---- Loading

void TBiographyPage::Load(const QString &employeeId)
{
    FEmployeeID = employeeId;
    ShowPicture({}, {});
    FText->SetRtf({});
    FQuickView->clear();
    FPublishPicture->SetLChecked(false);
    FPublishBio->SetLChecked(false);
    FTextChanged = FPictureChanged = false;
    if (employeeId.isEmpty())
        return EnablePublishing();

    const QStringList row = db1->GetArrayString(
        Sql("SELECT OkToPublishBio, OkToPublishPicture, BIO_RTF FROM Biography WHERE EMPLOYEE_ID = ?", employeeId));
    if (!row.isEmpty()) {
        FPublishBio->SetLChecked(row.value(0) == u"1");
        FPublishPicture->SetLChecked(row.value(1) == u"1");
        if (!row.value(2).trimmed().isEmpty())
            FText->SetRtfText(row.value(2));
        if (PictureOn) {
            TStoredProcedure read("JexGetEmployeeImage");
            read.ParamByName("EmployeeID").SetAsString(employeeId);
            read.Execute();
            ShowPicture(read.ParamByName("ImageFile").GetAsBytes(), read.ParamByName("ImageFileName").GetAsString());
        }
    }
    EnablePublishing();
    ShowQuickView("Chunky");
}

bool TBiographyPage::IsPresent() const
{
    return !FText->PlainText().trimmed().isEmpty();
}

bool TBiographyPage::Changed() const
{
    return FTextChanged || FPictureChanged || FPublishBio->CheckChange() || FPublishPicture->CheckChange();
}

void TBiographyPage::EnablePublishing()
{
    SetEnabled(FPublishPicture, HasPicture());
    SetEnabled(FPublishBio, IsPresent());
}

void TBiographyPage::ShowQuickView(const QString &subject)
{
    const WaitCursor wait;
    FQuickView->setPlainText(
        db1->GetNColumnsToList(Sql("EXECUTE JexQuillon_CAREER_QUICKVIEW ?, ?", subject, FEmployeeID)).join('\n'));
    if (FQuickView->isVisible())
        FQuickView->setFocus(); // long ones are read with the keys
}

// ---- Changing

void TBiographyPage::Edit()
{
    const QString name = EmployeeName ? EmployeeName() : QString();
    const QString title = name.isEmpty() ? QString("Biography of Unnamed New Employee")
                                         : QString("Biography of %1 (%2)").arg(name, FEmployeeID);
    FTextChanged |= EditRichText(*FText, "Edit Biography", title, [](TRichEdit &edit) { CheckRichTextSpelling(edit); });
    if (!IsPresent())
        FPublishBio->SetChecked(false); // the next text is asked for anew
    EnablePublishing();
}

void TBiographyPage::CheckSpelling()
{
    FTextChanged |= CheckRichTextSpelling(*FText) > 0;
}

QString TBiographyPage::Rtf() const
{
    return IsPresent() ? FText->RtfText() : QString();
}

void TBiographyPage::Replace(const QString &rtf)
{
    FText->SetRtfText(rtf);
    FTextChanged = true;
    EnablePublishing();
}

static QPixmap Shown(QByteArray picture)
{
    QBuffer buffer(&picture);
    return QPixmap::fromImage(ReadPicture(buffer));
}

void TBiographyPage::ShowPicture(const QByteArray &picture, const QString &name)
{
    const QPixmap image = Shown(picture);
    if (!picture.isEmpty() && image.isNull())
        ShowMessageBox(
            {.Text =
                 "Error loading employee picture.\n\nThe picture image is corrupt in the database.  Please load a new picture\nfor this employee and then save the new picture.",
             .Type = TMsgType::Error});
    FPicture = image.isNull() ? QByteArray() : picture;
    FPictureName->setText(image.isNull() ? QString("(none)") : name);
    if (image.isNull())
        FImage->setText(PictureOn ? "No Picture on File" : "Pictures Disabled");
    else
        FImage->setPixmap(image.scaled(FImage->contentsRect().size(), Qt::KeepAspectRatio, Qt::SmoothTransformation));
}

void TBiographyPage::LoadPicture()
{
    const QString file =
        QFileDialog::getOpenFileName(FImage, "Load Picture", PictureFolder(), "Pictures (*.bmp *.jpg *.jpeg *.png)");
    if (file.isEmpty())
        return;
    PictureFolder() = QFileInfo(file).path();
    QFile source(file);
    const QByteArray picture = source.open(QIODevice::ReadOnly) ? source.readAll() : QByteArray();
    if (Shown(picture).isNull())
        throw Exception(
            "Error loading employee picture.\n\nThis picture image can't be loaded, perhaps because the image is corrupt on disk.\nIf possible, please use a different picture for this employee.");
    ShowPicture(picture, QFileInfo(file).fileName());
    FPictureChanged = true;
    EnablePublishing();
}

void TBiographyPage::SavePicture()
{
    const QString file =
        QFileDialog::getSaveFileName(FImage, "Save Picture", PictureFolder() + '/' + FPictureName->text());
    if (file.isEmpty())
        return;
    PictureFolder() = QFileInfo(file).path();
    SaveFile(file, FPicture);
}

void TBiographyPage::ClearPicture()
{
    ShowPicture({}, {});
    FPublishPicture->SetChecked(false);
    FPictureChanged = true;
    EnablePublishing();
}

// ---- Saving

void TBiographyPage::ClearChange()
{
    FTextChanged = FPictureChanged = false;
    FPublishBio->ClearChange();
    FPublishPicture->ClearChange();
}

// A picture that is switched off here, or that can't be read, stays as it is stored.
void TBiographyPage::Save(const QString &employeeId)
{
    FEmployeeID = employeeId;
    const bool isStored = db1->DoesTableRowExist("Biography", Sql("EMPLOYEE_ID = ?", employeeId));
    if (!IsPresent() && !HasPicture() && !isStored)
        return;
    if (FTextChanged || !isStored) // else a colleague may have written it from a match
        SaveBiographyToDatabase(employeeId, *FText);
    for (const auto &[box, column] :
         {std::pair(FPublishBio, "OkToPublishBio"), std::pair(FPublishPicture, "OkToPublishPicture")})
        if (box->CheckChange())
            db1->ExecuteCommand(Sql("UPDATE Biography SET ? = ? WHERE Employee_ID = ?", SqlName(column),
                                    box->GetChecked(), employeeId));
    if (FPictureChanged) {
        TStoredProcedure write("JexPutEmployeeImage");
        write.ParamByName("EmployeeID").SetAsString(employeeId);
        write.ParamByName("ImageFileName").SetAsString(FPictureName->text());
        write.ParamByName("ImageFile").SetAsBytes(FPicture);
        write.Execute();
    }
    // Without a text and a picture there is nothing to publish.
    db1->ExecuteCommand(Sql("DELETE FROM Biography "
                            "WHERE Employee_ID = ? AND BIO_RTF IS NULL AND ISNULL(DATALENGTH(BIO_Picture), 0) = 0",
                            employeeId));
}
