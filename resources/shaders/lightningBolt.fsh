// A bolt from the top of the picture to its foot.
precision mediump float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform float u_opacity;

// Jagged, the same each time.
float way(float height) {
    return 0.5 + 0.08 * sin(height * 17.0) + 0.05 * sin(height * 41.0 + 1.0) + 0.03 * sin(height * 97.0 + 2.0);
}

void main() {
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    float away = abs(v_texCoord.x - way(v_texCoord.y));
    float core = 1.0 - smoothstep(0.0, 0.012, away);
    float shine = 0.012 / (away + 0.012) * 0.6;
    vec3 light = vec3(core) + vec3(0.5, 0.7, 1.0) * shine;
    gl_FragColor = vec4(min(color.rgb + light * u_opacity * color.a, vec3(color.a)), color.a);
}
