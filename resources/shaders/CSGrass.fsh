// Green and a little paler towards the top, like a meadow in the morning.
precision mediump float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;

void main() {
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    vec3 green = mix(vec3(0.75, 1.0, 0.6), vec3(0.45, 0.85, 0.35), v_texCoord.y);
    gl_FragColor = vec4(color.rgb * green, color.a);
}
