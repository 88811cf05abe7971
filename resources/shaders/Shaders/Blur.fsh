// One pass of a blur, along one direction. The weights are those of the middle and of the steps on either side.
precision highp float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform vec2 pixelSize;
uniform vec2 direction;
uniform int radius;
uniform float weights[64];

void main() {
    vec4 sum = texture2D(u_texture, v_texCoord) * weights[0];
    for (int i = 1; i < 64; ++i) {
        if (i >= radius) break;
        vec2 away = pixelSize * direction * float(i);
        sum += (texture2D(u_texture, v_texCoord + away) + texture2D(u_texture, v_texCoord - away)) * weights[i];
    }
    gl_FragColor = sum * v_color;
}
