#pragma once

#include "tools/sound/Wave.h"

namespace sound {

// How loud ears find it, by the broadcasters' measure (EBU R128), in LUFS.
double Loudness(const Wave& wave);
// Of the loudest 200 ms: what counts for short sounds.
double LoudestMoment(const Wave& wave);

// Turns down what would rise above `ceiling` decibel, just before it comes. Peaks between two samples count.
void Limit(Wave& wave, double ceiling);
// Brings a mix to the wanted loudness.
void Master(Wave& wave, double lufs);
// Cuts the end off where it can't be heard any more.
void Trim(Wave& wave);

void Scale(Wave& wave, double factor);

}
