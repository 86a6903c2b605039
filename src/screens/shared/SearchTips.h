#pragma once

// How full-text searches are written: a document that the word processor shows.
bool HasSearchTips(); // the user may use the word processor, and the document is there
void ShowSearchTips();
