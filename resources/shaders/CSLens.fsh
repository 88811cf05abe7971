// Waves run through the picture, as if it lay under water.
precision mediump float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform float u_time;

void main() {
    vec2 fromMiddle = v_texCoord - 0.5;
    float distance = length(fromMiddle);
    float wave = sin(distance * 40.0 - u_time * 6.0) * 0.012 * (1.0 - min(distance * 1.6, 1.0));
    vec2 way = distance > 0.001 ? fromMiddle / distance : vec2(0.0);
    gl_FragColor = texture2D(u_texture, v_texCoord + way * wave) * v_color;
}
