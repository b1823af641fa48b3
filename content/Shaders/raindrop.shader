#draw transparent behind bothsides nodepthtest
#color _Color 1 1 1 1
#texture _MainTex white
#float _Offset 0
#float _Distortion 0
#float _Alpha 1
#vertex
#include "vertex.glsl"
#fragment
#include "fragment.glsl"
uniform sampler2D behind;
void main() {
    // Ten frames side by side: red and green bend the picture behind, alpha is the shape.
    vec2 place = vec2((clamp(uv.x, 0.0, 1.0) + floor(_Offset + 0.5)) / 10.0, uv.y);
    vec4 drop = texture(_MainTex, place);
    vec2 bend = (drop.rg - 0.5) * 2.0;
    float alpha = drop.a * _Color.a * _Alpha;
    vec2 at = gl_FragCoord.xy * picture.zw;
    float shine = smoothstep(0.35, 0.9, bend.y - bend.x * 0.4) * 0.5;
#ifdef BENDING
    // 512 shifts the picture by 3 % of its height.
    vec2 shift = bend * (0.03 * _Distortion / 512.0) * vec2(picture.y / picture.x, 1.0);
    vec3 seen = texture(behind, clamp(at + shift, 0.0, 1.0)).rgb;
    result = vec4(seen * _Color.rgb * 1.04 + shine * 0.35, alpha);
#else
    result = vec4(vec3(0.75, 0.82, 0.9) * _Color.rgb, (0.3 + shine) * alpha);
#endif
}
