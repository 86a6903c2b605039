#pragma once

class QWidget;

// The look of the small windows without a frame: round corners, and white that turns into green from the top to the
// bottom, or to the middle and back.
void PaintRounded(QWidget &window, bool andBack = false); // in its paintEvent
void CutRounded(QWidget &window);                         // whenever it has another size
