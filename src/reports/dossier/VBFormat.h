#pragma once

#include "platform/Exception.h"

#include <QString>

// How dossiers read and write values: by the conventions of Basic.

class EVBFormatError : public Exception
{
    using Exception::Exception;
};

double VBVal(const QString &text);                                // what it begins with: "12 34 hours" is 1234
QString VBStrStr(double value);                                   // " 5", "-5"
int VBInStr(int start, const QString &text, const QString &part); // counted from 1; 0 when it isn't there
bool VBIsDate(const QString &text);

// A value by the name of a format ("Yes/No", "Standard", "Long Date") or by a mask: of a number ("#,##0.00", "0.0%"), a
// date ("m/d/yyyy") or a text ("!@@@@", ">&&").
QString VBFormatStr(const QString &value, const QString &format);
