// Disabled buttons, locked heroes and burnt villages: no colour, and a little darker.
precision mediump float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;

void main() {
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(vec3(light * 0.85), color.a);
}
