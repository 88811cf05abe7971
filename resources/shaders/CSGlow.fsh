// A warm shine around what the picture shows.
precision mediump float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;

const float reach = 0.03;

void main() {
    float around = 0.0;
    for (int i = 0; i < 8; ++i) {
        float angle = float(i) * 0.785398;
        vec2 way = vec2(cos(angle), sin(angle)) * reach;
        around += texture2D(u_texture, v_texCoord + way).a + texture2D(u_texture, v_texCoord + way * 0.5).a;
    }
    vec4 color = texture2D(u_texture, v_texCoord);
    float shine = around / 16.0 * (1.0 - color.a);
    gl_FragColor = (color + vec4(1.0, 0.85, 0.4, 0.6) * shine) * v_color;
}
