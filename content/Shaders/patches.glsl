// Uneven patches about one unit across, from -2 to 2. Their waves are nearly sines, at a fraction of the cost where a
// processor draws.
float Patches(vec2 at) {
    vec2 bend = at.yx * 0.73 + 0.27;
    bend -= roundEven(bend);
    at += bend * (1.656 - 3.312 * abs(bend));
    at -= roundEven(at);
    vec2 waves = at * (8.0 - 16.0 * abs(at));
    return waves.x + waves.y;
}
