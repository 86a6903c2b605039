#include "controls/fields/EditMask.h"

#include "foundation/values/DomainFormat.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Clipboard.h"

#include <QKeyEvent>
#include <QLocale>

namespace
{
// A date copied from a letter, "Jan 4, 2027": the mask would take its digits alone, in the order that they have there.
QDate DateInWords(const QString &text)
{
    const QString parts = QString(text).remove(',').simplified();
    for (const char *format :
         {"MMM d yyyy", "MMMM d yyyy", "d MMM yyyy", "d MMMM yyyy", "dddd MMMM d yyyy", "yyyy-MM-dd"})
        if (const QDate date = QLocale::c().toDate(parts, format); date.isValid())
            return date;
    return {};
}
} // namespace

EditMask::EditMask(const QString &mask)
{
    // The two fields behind the last semicolons say how the value is kept and shown.
    QString body = mask;
    if (const QStringList fields = mask.split(';'); fields.size() >= 3) {
        body = fields.mid(0, fields.size() - 2).join(';');
        FKeepsLiterals = fields[fields.size() - 2] != "0";
        FBlank = fields.last().isEmpty() ? QChar('_') : fields.last()[0];
    }
    // Our letters for a place, and Qt's.
    static constexpr std::pair<char, char> letters[] = {{'0', '9'}, {'9', '0'}, {'L', 'A'}, {'l', 'a'},
                                                        {'A', 'N'}, {'a', 'n'}, {'C', 'X'}, {'c', 'x'}};
    for (int i = 0; i < body.size(); ++i) {
        const QChar c = body[i];
        if (c == '!') {
            FFillsFromRight = true;
        } else if (c == '>' || c == '<') {
            FLineEditMask += c;
        } else if (auto letter = std::find_if(std::begin(letters), std::end(letters),
                                              [c](auto pair) { return c == QLatin1Char(pair.first); });
                   letter != std::end(letters)) {
            FPlaces.push_back({});
            FLineEditMask += QLatin1Char(letter->second);
        } else {
            const QChar literal = c == '\\' && i + 1 < body.size() ? body[++i] : c;
            FPlaces.push_back({literal});
            FLineEditMask += QString("\\") + literal;
        }
    }
    if (!FPlaces.empty())
        FLineEditMask += QString(";") + FBlank;
}

QString EditMask::Format(const QString &value) const
{
    const auto places = std::count_if(FPlaces.begin(), FPlaces.end(), [](Place p) { return p.Literal.isNull(); });
    QString typed = value;
    if (value.size() > places) // it comes with its literals
        typed = Value(value);
    if (FFillsFromRight && !typed.isEmpty())
        typed = typed.rightJustified(places, FBlank);
    QString shown;
    for (int next = 0; Place place : FPlaces)
        shown += !place.Literal.isNull() ? place.Literal : next < typed.size() ? typed[next++] : FBlank;
    return shown;
}

QString EditMask::Value(const QString &shown) const
{
    if (FKeepsLiterals)
        return shown;
    QString value;
    for (size_t i = 0; i < FPlaces.size() && i < size_t(shown.size()); ++i)
        if (FPlaces[i].Literal.isNull())
            value += shown[int(i)];
    while (value.endsWith(FBlank))
        value.chop(1);
    while (FFillsFromRight && value.startsWith(FBlank))
        value.remove(0, 1);
    return value;
}

bool EditMask::IsLiteral(int place) const
{
    return place >= 0 && std::size_t(place) < FPlaces.size() && !FPlaces[std::size_t(place)].Literal.isNull();
}

int EditMask::NextLiteral(int from) const
{
    for (int place = std::max(0, from); place < int(FPlaces.size()); ++place)
        if (IsLiteral(place))
            return place;
    return -1;
}

QString EditMask::WithLeadingZero(const QString &shown, int place) const
{
    const auto separates = [&](int at) { return IsLiteral(at) && FPlaces[std::size_t(at)].Literal != u'-'; };
    const int first = place - 2;
    const bool isPart = first >= 0 && !IsLiteral(first) && !IsLiteral(first + 1) &&
                        (first == 0 || IsLiteral(first - 1)) && (separates(place) || separates(first - 1));
    return isPart && shown.at(first).isDigit() && shown.at(first + 1) == FBlank
               ? QString(shown).replace(first, 2, QStringLiteral("0") + shown.at(first))
               : shown;
}

TMaskedBox::TMaskedBox(QWidget *parent) : QLineEdit(parent)
{
    setFrame(false);
}

void TMaskedBox::SetEditMask(const QString &mask)
{
    const QString value = Text();
    FIsPhone = mask == QLatin1String(PhoneMask);
    FMask = FIsPhone ? EditMask() : EditMask(mask);
    setInputMask(FMask.ForLineEdit());
    SetText(value);
}

QString TMaskedBox::Text() const
{
    if (FIsPhone)
        return ReadPhone(text()).value_or(text().trimmed());
    return FMask.IsEmpty() ? text() : FMask.Value(displayText());
}

void TMaskedBox::SetText(const QString &value)
{
    if (const auto phone = FIsPhone ? ReadPhone(value) : std::nullopt)
        setText(phone->size() == 7 ? QString(*phone).insert(3, '-') : DomainFormatPhone(*phone));
    else
        setText(FMask.IsEmpty() ? value : FMask.Format(value));
    BeginAnew();
}

bool TMaskedBox::IsWhole() const
{
    return IsBlank() || (FIsPhone ? ReadPhone(text()).has_value() : hasAcceptableInput());
}

void TMaskedBox::BeginAnew()
{
    FBegun = false;
    setCursorPosition(0);
    if (hasFocus() && !isReadOnly() && !IsBlank())
        selectAll();
}

// "1/2/27" typed over 10/05/2026 leaves nothing of it: a separator empties the places that were passed over.
void TMaskedBox::keyPressEvent(QKeyEvent *event)
{
    const QString typed = event->text();
    FBegun = true;
    if (event->matches(QKeySequence::Paste) && !isReadOnly() && FMask.Blank() == u"  /  /    ")
        if (const QDate date = DateInWords(ClipboardText()); date.isValid()) {
            SetText(FormatDateTime("mmddyyyy", date));
            Q_EMIT textEdited(text());
            return;
        }
    const bool separates = typed.size() == 1 && typed[0].isPrint() && !typed[0].isLetterOrNumber();
    if (FMask.IsEmpty() || isReadOnly() || hasSelectedText())
        return QLineEdit::keyPressEvent(event);
    if (!separates) {
        // "65" over the year 1982 is no year 6582.
        const int year = int(displayText().size()) - 4;
        if (typed.size() == 1 && typed[0].isDigit() && cursorPosition() == year && year > 0 &&
            displayText().at(year - 1) == u'/') {
            setText(displayText().left(year) + FMask.Blank().mid(year));
            setCursorPosition(year);
        }
        return QLineEdit::keyPressEvent(event);
    }
    event->accept();
    const int at = cursorPosition(), literal = FMask.NextLiteral(at);
    if (at == 0 || FMask.IsLiteral(at - 1) || literal < 0) // after a whole part the caret has gone on by itself
        return;
    const QString shown = displayText().replace(at, literal - at, FMask.Blank().mid(at, literal - at));
    setText(FMask.WithLeadingZero(shown, literal));
    setCursorPosition(literal + 1);
    Q_EMIT textEdited(text());
}

void TMaskedBox::Complete()
{
    if (!FMask.IsEmpty())
        setText(FMask.WithLeadingZero(displayText(), int(displayText().size())));
}

void TMaskedBox::focusInEvent(QFocusEvent *event)
{
    QLineEdit::focusInEvent(event);
    FEnteredByMouse = event->reason() == Qt::MouseFocusReason;
    const bool back = event->reason() == Qt::ActiveWindowFocusReason || event->reason() == Qt::PopupFocusReason;
    if (!back || !FBegun)
        BeginAnew();
}

void TMaskedBox::mouseReleaseEvent(QMouseEvent *event)
{
    QLineEdit::mouseReleaseEvent(event);
    if (IsBlank() || (std::exchange(FEnteredByMouse, false) && !hasSelectedText()))
        BeginAnew();
}
