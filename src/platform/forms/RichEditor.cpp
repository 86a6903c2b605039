#include "platform/forms/RichEditor.h"
#include "platform/Exception.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Picture.h"
#include "platform/forms/ReadDocument.h"
#include "platform/forms/Style.h"
#include "platform/system/SysInfoFiles.h"
#include <QAction>
#include <QColorDialog>
#include <QComboBox>
#include <QFile>
#include <QFileDialog>
#include <QFontDatabase>
#include <QPageSetupDialog>
#include <QPrinter>
#include <QTextBlock>
#include <QTextList>
#include <QToolBar>
#include <QVBoxLayout>

TRichEditor::TRichEditor()
{
    setObjectName("wwRichEditForm");
    SetKeyPreview(true);
}

QAction *TRichEditor::Tool(const QString &icon, const QString &hint, const QKeySequence &keys,
                           std::function<void()> work)
{
    QAction *action = FTools->addAction(QIcon(":/forms/" + icon + ".svg"), hint);
    action->setObjectName(icon);
    if (!keys.isEmpty()) {
        action->setShortcut(keys);
        action->setToolTip(hint + " (" + keys.toString() + ')');
    }
    On(action, &QAction::triggered, std::move(work));
    return action;
}

QAction *TRichEditor::Toggle(const QString &icon, const QString &hint, const QKeySequence &keys,
                             std::function<void(bool)> work)
{
    QAction *action = Tool(icon, hint, keys, [] {});
    action->setCheckable(true);
    On(action, &QAction::triggered, [this, work = std::move(work)](bool on) {
        work(on);
        ShowFormat();
    });
    return action;
}

void TRichEditor::Design()
{
    FTools->setIconSize({Scaled(18, this), Scaled(18, this)});
    Tool("save", "Save and Exit", QKeySequence::Save, [this] {
        SetModalResult(mrOk);
    })->setShortcuts({QKeySequence(QKeySequence::Save), QKeySequence(Qt::Key_F9)}); // F9 saves on every screen
    Tool("open", "Open a File", QKeySequence::Open, [this] { Open(); });
    Tool("saveas", "Save a Copy as a File", Qt::Key_F12, [this] { SaveAs(); });
    Tool("print", "Print", QKeySequence::Print, [this] { Editor->Print(PrintTitle); });
    Tool("page", "Page Setup", {}, [this] { SetUpPage(); });
    FSpelling = Tool("spelling", "Check Spelling", Qt::Key_F7, [this] { OnSpelling(*Editor); });
    FTools->addSeparator();
    Tool("undo", "Undo", {}, [this] { Editor->undo(); });
    Tool("redo", "Redo", {}, [this] { Editor->redo(); });
    FTools->addSeparator();

    FFont = new QComboBox(FTools);
    FFont->addItems(QFontDatabase::families());
    FFont->setEditable(true);
    FFont->setFixedWidth(Scaled(150, this));
    FFont->setToolTip("Font");
    FTools->addWidget(FFont);
    On(FFont, &QComboBox::textActivated, [this](const QString &name) {
        QTextCharFormat change;
        change.setFontFamilies({name});
        Format(change);
    });
    FSize = new QComboBox(FTools);
    for (const int size : {8, 9, 10, 11, 12, 14, 16, 18, 20, 24, 28, 36, 48})
        FSize->addItem(QString::number(size));
    FSize->setEditable(true);
    FSize->setFixedWidth(Scaled(56, this));
    FSize->setToolTip("Size");
    FTools->addWidget(FSize);
    On(FSize, &QComboBox::textActivated, [this](const QString &size) {
        QTextCharFormat change;
        if (size.toDouble() > 0)
            change.setFontPointSize(size.toDouble());
        Format(change);
    });
    FTools->addSeparator();

    FBold = Toggle("bold", "Bold", QKeySequence::Bold, [this](bool on) {
        QTextCharFormat change;
        change.setFontWeight(on ? QFont::Bold : QFont::Normal);
        Format(change);
    });
    FItalic = Toggle("italic", "Italic", QKeySequence::Italic, [this](bool on) {
        QTextCharFormat change;
        change.setFontItalic(on);
        Format(change);
    });
    FUnderline = Toggle("underline", "Underline", QKeySequence::Underline, [this](bool on) {
        QTextCharFormat change;
        change.setFontUnderline(on);
        Format(change);
    });
    Tool("color", "Text Color", {}, [this] { ChooseColor(false); });
    Tool("highlight", "Mark", {}, [this] { ChooseColor(true); });
    FTools->addSeparator();

    const auto align = [this](const char *icon, const char *hint, Qt::Key key, Qt::Alignment alignment) {
        return Toggle(icon, hint, Qt::CTRL | key, [this, alignment](bool) { Editor->setAlignment(alignment); });
    };
    FLeft = align("left", "Left", Qt::Key_L, Qt::AlignLeft);
    FCenter = align("center", "Centered", Qt::Key_E, Qt::AlignHCenter);
    FRight = align("right", "Right", Qt::Key_R, Qt::AlignRight);
    FJustify = align("justify", "Justified", Qt::Key_J, Qt::AlignJustify);
    FTools->addSeparator();
    FBullets = Toggle("bullets", "Bullets", {}, [this](bool on) { MakeList(on, QTextListFormat::ListDisc); });
    FNumbers = Toggle("numbers", "Numbers", {}, [this](bool on) { MakeList(on, QTextListFormat::ListDecimal); });
    Tool("outdent", "Less Indent", {}, [this] { Indent(-1); });
    Tool("indent", "More Indent", {}, [this] { Indent(1); });
    Tool("picture", "Insert a Picture", {}, [this] { InsertPicture(); });

    auto *layout = new QVBoxLayout(this);
    layout->setSpacing(0);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(FTools);
    layout->addWidget(Editor, 1);
    Editor->setTabChangesFocus(false);
    On(Editor, &QTextEdit::cursorPositionChanged, [this] { ShowFormat(); });
    On(Editor, &QTextEdit::currentCharFormatChanged, [this] { ShowFormat(); });
    SetActiveControl(Editor);
    resize(Scaled(860, this), Scaled(640, this));
    ShowFormat();
}

void TRichEditor::FormShow()
{
    FSpelling->setVisible(bool(OnSpelling));
}

void TRichEditor::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_Escape && !shift) {
        key = 0;
        Close();
    }
}

void TRichEditor::FormClose(TCloseAction &action)
{
    if (ModalResult() == mrOk || !Editor->Modified())
        return;
    switch (ShowMessageBox({.Text = "Changes have not been saved.\n\nWould you like to save these changes now?",
                            .Type = TMsgType::Confirmation,
                            .Buttons = mbYes | mbNo | mbCancel})) {
    case mrYes:
        SetModalResult(mrOk);
        break;
    case mrNo:
        break;
    default:
        action = TCloseAction::None;
    }
}

void TRichEditor::Format(const QTextCharFormat &change)
{
    Editor->mergeCurrentCharFormat(change);
    Editor->setFocus();
}

void TRichEditor::MakeList(bool on, QTextListFormat::Style style)
{
    QTextCursor cursor = Editor->textCursor();
    cursor.beginEditBlock();
    if (on) {
        QTextListFormat format;
        format.setStyle(style);
        cursor.createList(format);
    } else if (cursor.currentList()) {
        const int first = cursor.selectionStart(), last = cursor.selectionEnd();
        const QTextDocument &text = *Editor->document();
        for (QTextBlock block = text.findBlock(first); block.isValid() && block.position() <= last;
             block = block.next())
            if (QTextList *list = block.textList()) // each block's own: a list ends with its last line
                list->remove(block);
        QTextBlockFormat plain = cursor.blockFormat();
        plain.setIndent(0);
        cursor.setBlockFormat(plain);
    }
    cursor.endEditBlock();
}

void TRichEditor::Indent(int step)
{
    QTextCursor cursor = Editor->textCursor();
    if (QTextList *list = cursor.currentList()) {
        QTextListFormat format = list->format();
        format.setIndent(std::max(1, format.indent() + step));
        cursor.createList(format);
        return;
    }
    QTextBlockFormat format = cursor.blockFormat();
    format.setLeftMargin(std::max(0.0, format.leftMargin() + 48 * step));
    cursor.mergeBlockFormat(format);
}

void TRichEditor::ChooseColor(bool background)
{
    const QTextCharFormat now = Editor->currentCharFormat();
    const QBrush brush = background ? now.background() : now.foreground();
    const QColor color =
        QColorDialog::getColor(brush.style() ? brush.color() : QColor(background ? Qt::yellow : Qt::black), this,
                               background ? "Mark" : "Text Color");
    if (!color.isValid())
        return;
    QTextCharFormat change;
    background ? change.setBackground(color) : change.setForeground(color);
    Format(change);
}

// The tools show how the text at the cursor looks.
void TRichEditor::ShowFormat()
{
    const QTextCharFormat format = Editor->currentCharFormat();
    FFont->setCurrentText(QFontInfo(format.font()).family());
    if (const QStringList families = format.fontFamilies().toStringList(); !families.isEmpty())
        FFont->setCurrentText(families.first());
    const double size = format.fontPointSize() > 0 ? format.fontPointSize() : Editor->font().pointSizeF();
    FSize->setCurrentText(QString::number(size));
    FBold->setChecked(format.fontWeight() > QFont::Medium);
    FItalic->setChecked(format.fontItalic());
    FUnderline->setChecked(format.fontUnderline());
    const Qt::Alignment alignment = Editor->alignment();
    FCenter->setChecked(alignment & Qt::AlignHCenter);
    FRight->setChecked(alignment & Qt::AlignRight);
    FJustify->setChecked(alignment & Qt::AlignJustify);
    FLeft->setChecked(!(alignment & (Qt::AlignHCenter | Qt::AlignRight | Qt::AlignJustify)));
    const QTextList *list = Editor->textCursor().currentList();
    const bool bullets = list && list->format().style() >= QTextListFormat::ListSquare;
    FBullets->setChecked(list && bullets);
    FNumbers->setChecked(list && !bullets);
}

static QString Folder()
{
    return TSysInfoFiles::PathDocuments();
}

void TRichEditor::Open()
{
    const QString file =
        QFileDialog::getOpenFileName(this, "Open", Folder(), "Rich Text (*.rtf);;Plain Text (*.txt);;All Files (*)");
    if (file.isEmpty())
        return;
    Editor->SetRtf(RtfOfDocument(file));
    Editor->document()->setModified(true);
}

void TRichEditor::SaveAs()
{
    QFileDialog dialog(this, "Save a Copy", Folder(), "Rich Text (*.rtf)");
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setDefaultSuffix("rtf");
    if (const QString file = TSysInfoFiles::AskFileToSave(dialog); !file.isEmpty())
        Editor->SaveToFile(file);
}

void TRichEditor::SetUpPage()
{
    QPrinter printer;
    printer.setPageLayout(PageLayoutOf(Editor->Page()));
    if (QPageSetupDialog(&printer, this).exec() == QDialog::Accepted)
        Editor->SetPage(PageOf(printer.pageLayout()));
}

void TRichEditor::InsertPicture()
{
    const QString file = QFileDialog::getOpenFileName(this, "Insert a Picture", Folder(),
                                                      "Pictures (*.png *.jpg *.jpeg *.gif *.bmp);;All Files (*)");
    if (file.isEmpty())
        return;
    QFile source(file);
    const QImage picture = ReadPicture(source);
    if (picture.isNull())
        throw Exception(QString("%1 is not a picture that can be shown here.").arg(file));
    Editor->InsertPicture(picture);
}

bool EditRichText(TRichEdit &field, const QString &caption, const QString &printTitle,
                  std::function<void(TRichEdit &)> spelling)
{
    if (!field.Losses().isEmpty() &&
        !Confirmed(
            QString(
                "This text was written in a word processor. If you change it here, it loses %1, but not their text. To keep everything, edit it in the word processor.\n\n"
                "Open it here anyway?")
                .arg(field.Losses().join(", ")),
            mbNo, TMsgType::Warning))
        return false;
    auto window = MakeDialog<TRichEditor>();
    window->SetCaption(caption);
    window->PrintTitle = printTitle;
    window->OnSpelling = std::move(spelling);
    window->Editor->SetRtf(field.Rtf());
    if (window->ShowModal() != mrOk || !window->Editor->Modified())
        return false;
    field.SetRtf(window->Editor->Rtf());
    return true;
}
