// Every shader begins here. Corners arrive in pixels of the target.
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 picturePlace;
layout(location = 2) in vec4 vertexTint;
layout(location = 3) in vec4 vertexFill;
layout(location = 4) in vec4 vertexDimming;
layout(location = 5) in vec4 vertexExtra;

uniform vec4 toClip;

out vec2 at;
out vec2 pixel;
out vec4 tint, fill, dimming, extra;

void main()
{
    at = picturePlace;
    pixel = place;
    tint = vertexTint;
    fill = vertexFill;
    dimming = vertexDimming;
    extra = vertexExtra;
    gl_Position = vec4(place * toClip.xy + toClip.zw, 0.0, 1.0);
}
