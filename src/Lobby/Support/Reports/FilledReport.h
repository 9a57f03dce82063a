#pragma once

#include "Core/Records/Support.h"

//! What every report tells besides its own words: who sends it, when, with which version, and from which room
//! when a game is being played.
void fillReport(ReportBug& report);
