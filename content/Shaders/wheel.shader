#include "carpaint.shader"
