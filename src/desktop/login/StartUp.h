#pragma once

class TeDesk2;

// Makes the main window and what goes with it for the whole run, and connects the lower layers to their windows. The
// login follows when the main window is shown.
TeDesk2 *MakeDesktop();
