// Stands in front of every material's own file. Colours are premultiplied: red, green and blue
// already hold the opacity, so that smooth edges have no dark rim and light can be added.
noperspective in vec2 at;         // in the picture, from 0 to 1, downwards
noperspective in vec2 pixel;      // in the target, upwards
noperspective in vec4 tint, fill, dimming;
noperspective in vec4 extra;      // opacity (128 is 1), grey, glow, outline of letters
noperspective in vec4 keep;
noperspective in vec3 greyed;
noperspective in vec4 cover;
noperspective in vec3 light;

uniform sampler2D picture;
uniform vec2 targetSize;
uniform float time; // in seconds

out vec4 result;

// A colour as the drawable's own values change it: tinted, greyed, filled, dimmed, faded, glowing.
vec4 looked(vec4 color)
{
    vec4 seen = vec4(color.rgb * keep.rgb + dot(color.rgb, greyed) + cover.rgb * color.a, color.a * keep.a);
    // Opacity above 1 makes thin parts denser, but nothing more than solid.
    seen /= max(seen.a, 1.0);
    seen.a *= cover.a;
    return seen;
}

// The picture itself.
vec4 pictureAt(vec2 place) { return texture(picture, place); }
