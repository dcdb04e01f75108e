// Stands in front of every material's own file. Colours are premultiplied: red, green and blue
// already hold the opacity, so that smooth edges have no dark rim and light can be added.
in vec2 at;         // in the picture, from 0 to 1, downwards
in vec2 pixel;      // in the target, upwards
in vec4 tint, fill, dimming;
in vec4 extra;      // opacity (128 is 1), grey, glow, outline of letters

uniform sampler2D picture;
uniform vec2 targetSize;
uniform float time; // in seconds

out vec4 result;

// A colour as the drawable's own values change it.
vec4 looked(vec4 color)
{
    color.rgb *= tint.rgb;
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.30, 0.59, 0.11))), extra.y);
    color.rgb = mix(color.rgb, fill.rgb * color.a, fill.a);
    color.rgb = mix(color.rgb, dimming.rgb * color.a, dimming.a);
    // Opacity above 1 makes thin parts denser, but nothing more than solid.
    color *= min(tint.a * extra.x * (255.0 / 128.0), 1.0 / max(color.a, 0.001));
    color.a *= 1.0 - extra.z;
    return color;
}

// The picture, a little sharper than its reduced copies would make it.
vec4 pictureAt(vec2 place) { return texture(picture, place, -0.4); }
