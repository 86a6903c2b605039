#pragma once
#include <QPainterPath>

// The signs of a check's bank line (E-13B), which machines read by their magnetism: the digits, and A, B, C, D for the
// signs around the bank's number, around an amount, around an account, and the dash. No computer has a font for them.
namespace BankSigns
{
constexpr double Pitch = 25.4 / 8; // millimetres from one sign to the next
constexpr double Square = 0.3302;  // 0.013 inch: all their strokes lie on a grid of such squares, 9 high and 7 wide
constexpr double Height = 9 * Square;

// In millimetres from the upper left corner of the sign's place; empty for what has no sign.
const QPainterPath &Outline(QChar sign);
} // namespace BankSigns
