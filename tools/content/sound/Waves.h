#pragma once

// Arithmetic for filters and waves: the same bits on every machine, which the C library doesn't promise, and
// in double precision, without which low filters drift.
namespace soundmaker {

double Sine(double turns);                   // of an angle in full turns
double Exp2(double exponent);                // 2 to the power of the exponent
double GainOfDecibels(double decibels);      // 6 dB is about twice the amplitude
double DecayPerSample(double samples);       // factor that falls by 60 dB in so many samples
double SoftClip(double value);               // bends towards -1 and 1 and never gets there
double FrequencyOfSemitone(double semitone); // Hz; 69 is the A of 440 Hz

} // namespace soundmaker
