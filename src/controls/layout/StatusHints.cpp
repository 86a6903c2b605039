#include "controls/layout/StatusHints.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"

#include <map>

namespace
{
constexpr char Choices[] = " - Press F2 for choices";
constexpr int SmsLengthHint = 77;

const std::map<int, QString> &Texts()
{
    const QString choices = QLatin1String(Choices);
    static const std::map<int, QString> texts{
        {1, "Checked = Yes, UnChecked = No"},
        {2, "Choose from list" + choices},
        {3, "Enter a date - Press F2 for Calendar"},
        {4, "Enter a Month and Year in the format MMYYYY"},
        {5, "Enter a phone number including area code"},
        {6, "Enter a 9-digit social security number"},
        {7, "Enter a monetary amount"},
        {8, "Enter a number"},
        {10, "Enter an Employee identifier"},
        {11, "Enter a Customer identifier"},
        {12, "Enter a Division identifier"},
        {13, "Enter a Contact identifier"},
        {14, "Enter a Vendor identifier"},
        {15, "Enter a 4-digit year"},
        {16, "Enter up to 15 characters" + choices},
        {25, "Please use the LookUp button to edit data"},
        {26, "Enter a postal code" + choices},
        {27, "Enter a standard industry code" + choices},
        {28, "Enter a standard DOT code" + choices},
        {29, "Enter a Contact name up to 50 characters" + choices},
        {30, "Enter a billing code" + choices},
        {31, "Enter a worksite identifier"},
        {32, "Enter a time, such as 7:30a"},
        {33, "Enter an Order identifier"},
        {34, "Enter an Assignment identifier"},
        {35, "Enter a Worksite Supplement identifier"},
        {37, "Enter a standard skill code" + choices},
        {38, "Enter a Phone Extension"},
        {39, "Enter the sequence to dial for long distance access"},
        {40, "Enter a 3-digit area code"},
        {41, "Choose from list"},
        {42, "Enter the maximum time allowed to pick up the handset"},
        {43, "Enter an Email Address"},
        {44, "Enter an Internet URL Address"},
        {45, "Enter an Internet ICQ UIN number"},
        {46, "Enter the number of work hours for this day"},
        {47, "Enter the start time for this day"},
        {48, "Clicked = Yes, UnClicked = No"},
        {50, "Enter a 9-digit federal identification number"},
        {54, "Enter a bank routing transit number" + choices},
        {55, "Enter up to 50 characters" + choices},
        {56, "Enter a month and day using the format MMDD"},
        {57, "Enter a Fax number, including area code"},
        {65, "Enter a Billing Profile identifier"},
        {71, "Enter up to 100 characters or select an item from the list"},
        {72, "Enter a Document identifier"},
    };
    return texts;
}

// "Enter up to N characters", by hint number.
const std::map<int, int> &Lengths()
{
    static const std::map<int, int> lengths{
        {9, 254},  {17, 20},   {18, 25}, {19, 30},  {20, 50},  {21, 75},   {22, 4096}, {23, 4},  {24, 5},
        {36, 10},  {51, 9},    {52, 15}, {53, 17},  {58, 100}, {59, 4096}, {60, 150},  {61, 6},  {62, 3},
        {63, 2},   {64, 22},   {66, 8},  {67, 128}, {68, 10},  {69, 16},   {70, 23},   {73, 36}, {74, 200},
        {75, 256}, {76, 2048}, {78, 11}, {79, 140}, {80, 1},   {81, 5000}};
    return lengths;
}

QString UpTo(const QString &length)
{
    return "Enter up to " + length + " characters";
}
} // namespace

QString StatusHint(int number)
{
    if (const auto text = Texts().find(number); text != Texts().end())
        return text->second;
    if (const auto length = Lengths().find(number); length != Lengths().end())
        return UpTo(QString::number(length->second));
    if (number == SmsLengthHint && db1)
        return UpTo(db1->ConfigSysReadString(Setting::SMSMaximumMessageLength));
    return {};
}

QString LengthHint(int length, bool choices)
{
    return UpTo(QString::number(length)) + (choices ? QLatin1String(Choices) : QLatin1String());
}
