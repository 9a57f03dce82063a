#pragma once

namespace host {

//! What changes now is a decoration: the draw that it asks for doesn't keep the frame loop from resting.
void drawCalmly();

} // namespace host
