// Out of focus, in one go: good enough for what lies behind a pop-up.
precision mediump float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;

const float reach = 0.004;

void main() {
    vec4 sum = vec4(0.0);
    float weights = 0.0;
    for (int y = -3; y <= 3; ++y) {
        for (int x = -3; x <= 3; ++x) {
            vec2 step = vec2(float(x), float(y));
            float weight = exp(-dot(step, step) / 6.0);
            sum += texture2D(u_texture, v_texCoord + step * reach) * weight;
            weights += weight;
        }
    }
    gl_FragColor = sum / weights * v_color;
}
