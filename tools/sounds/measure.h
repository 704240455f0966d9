// How loud and how bright a sound is.
#pragma once

#include "audio.h"

float ToDecibels(float value);

float Peak(const Audio& audio);

// The loudest 0.4 seconds as people hear them, in LUFS (ITU-R BS.1770).
float Loudness(const Audio& audio);

// The same from the small speaker of a phone, which has next to nothing below 500 hertz.
float LoudnessOnPhone(const Audio& audio);

// The middle of its spectrum in hertz.
float Brightness(const Audio& audio);

// How much the step from the last to the first moment stands out from the steps around it; 1 is none.
float LoopStep(const Audio& audio);
