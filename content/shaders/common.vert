// Every shader begins here. Corners arrive in pixels of the target.
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 picturePlace;
layout(location = 2) in vec4 vertexTint;
layout(location = 3) in vec4 vertexFill;
layout(location = 4) in vec4 vertexDimming;
layout(location = 5) in vec4 vertexExtra;

uniform vec4 toClip;
uniform vec2 targetSize;

// Upper left colour, what the way to the right and the way down add, and what the lower right half has beyond that.
uniform vec4 lights[4];

noperspective out vec2 at;
noperspective out vec2 pixel;
noperspective out vec4 tint, fill, dimming, extra;

// All looks of a drawable in one formula, so that a pixel costs little: see looked() in common.frag.
noperspective out vec4 keep;
noperspective out vec3 greyed;
noperspective out vec4 cover;

// The light at this place: for materials that don't use looked().
noperspective out vec3 light;

void main()
{
    at = picturePlace;
    pixel = place;
    tint = vertexTint;
    fill = vertexFill;
    dimming = vertexDimming;
    extra = vertexExtra;

    vec2 way = vec2(place.x, targetSize.y - place.y) / targetSize;
    light = (lights[0] + lights[1] * way.x + lights[2] * way.y + lights[3] * max(way.x + way.y - 1.0, 0.0)).rgb;

    float strength = tint.a * extra.x * (255.0 / 128.0);
    float shown = (1.0 - fill.a) * (1.0 - dimming.a) * strength;
    keep = vec4(light * tint.rgb * (1.0 - extra.y) * shown, strength);
    greyed = light * tint.rgb * vec3(0.30, 0.59, 0.11) * extra.y * shown;
    cover = vec4(light * (fill.rgb * fill.a * (1.0 - dimming.a) + dimming.rgb * dimming.a) * strength, 1.0 - extra.z);

    gl_Position = vec4(place * toClip.xy + toClip.zw, 0.0, 1.0);
}
