// Flashes: 0 is the usual look, 1 all white.
precision mediump float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform float u_brightness;

void main() {
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    // No brighter than its alpha, so that the edges stay soft.
    gl_FragColor = vec4(min(color.rgb + u_brightness * color.a, vec3(color.a)), color.a);
}
