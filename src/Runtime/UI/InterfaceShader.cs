namespace Orvo.Runtime;

/// <summary>
/// The single shader of the interface. Glyphs, images and skins use it in whatever order they come, so that a page is one draw
/// call. Each vertex says what it shows; skins are computed for every pixel from their look.
/// </summary>
static class InterfaceShader
{
    public const string Vertex = """
        layout(location = 0) in vec3 aPlace;
        layout(location = 1) in vec4 aUv;
        layout(location = 2) in vec4 aColour;
        layout(location = 3) in vec4 aInfo;
        uniform mat4 uMatrix;
        uniform samplerBuffer uPanes;
        uniform samplerBuffer uLooks;
        out vec2 vPlace;
        out vec4 vUv;
        out vec4 vColour;
        flat out ivec2 vKind;
        flat out vec4 vClip;
        flat out vec4 vRound;
        flat out float vRadius;
        flat out vec4 vA;
        flat out vec4 vB;
        flat out vec4 vC;
        flat out vec4 vD;

        void main()
        {
            ivec4 info = ivec4(aInfo * 255.0 + 0.5);
            vKind = ivec2(info.x & 15, info.x >> 4);
            int look = (info.y | (info.z & 15) << 8) * 4;
            int pane = (info.z >> 4 | info.w << 4) * 3;
            vec4 seen = texelFetch(uPanes, pane + 2);
            vClip = texelFetch(uPanes, pane);
            vRound = texelFetch(uPanes, pane + 1);
            vRadius = seen.y;
            vA = texelFetch(uLooks, look);
            vB = texelFetch(uLooks, look + 1);
            vC = texelFetch(uLooks, look + 2);
            vD = texelFetch(uLooks, look + 3);
            vPlace = aPlace.xy;
            vUv = aUv;
            vColour = vec4(aColour.rgb, aColour.a * seen.x);
            gl_Position = uMatrix * vec4(aPlace, 1.0);
        }
        """;

    public const string Fragment = """
        uniform sampler2D uGlyphs;
        uniform sampler2D uPicture0;
        uniform sampler2D uPicture1;
        uniform vec4 uBelow;
        uniform vec4 uScale; // pixels a unit, size of the glyph atlas
        in vec2 vPlace;
        in vec4 vUv;
        in vec4 vColour;
        flat in ivec2 vKind;
        flat in vec4 vClip;
        flat in vec4 vRound;
        flat in float vRadius;
        flat in vec4 vA;
        flat in vec4 vB;
        flat in vec4 vC;
        flat in vec4 vD;
        out vec4 oColour;

        vec3 unpack(float colour)
        {
            return vec3(floor(colour / 65536.0), mod(floor(colour / 256.0), 256.0), mod(colour, 256.0)) / 255.0;
        }

        // The distance from the edge of a box with round corners; above 0 outside.
        float edge(vec2 p, vec2 extent, float radius)
        {
            vec2 beyond = abs(p) - extent + radius;
            return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
        }

        vec4 over(vec4 top, vec4 below)
        {
            float alpha = top.a + below.a * (1.0 - top.a);
            return vec4((top.rgb * top.a + below.rgb * below.a * (1.0 - top.a)) / max(alpha, 0.0001), alpha);
        }

        vec4 skin(vec2 p, vec2 extent, float pixels)
        {
            vec3 alphas = unpack(vB.z);
            vec3 sizes = floor(vC.xyz * pixels + 0.53) / pixels; // a little more, since halves come out uneven
            vec2 inner = extent - sizes.x;
            float radius = min(vB.w, min(extent.x, extent.y)), inside = max(min(radius - sizes.x, min(inner.x, inner.y)), 0.0);
            #define covers(offset) clamp(0.5 - edge(p - vec2(0.0, offset), inner, inside) * pixels, 0.0, 1.0)
            float whole = clamp(0.5 - edge(p, extent, radius) * pixels, 0.0, 1.0);
            float face = sizes.x > 0.0 ? covers(0.0) : 1.0;
            float down = vC.w < 0.0
                ? length(p / extent - vec2(0.0, vD.z)) / -vC.w
                : (inner.y - p.y) / (vC.w > 0.0 ? vC.w : 2.0 * inner.y);
            down = clamp(down, 0.0, 1.0);
            vec3 colour = mix(unpack(vA.x), unpack(vA.y), down);
            colour = sizes.y > 0.0 ? mix(unpack(vA.z), colour, covers(-sizes.y)) : colour;
            colour = sizes.z > 0.0 ? mix(unpack(vA.w), colour, covers(sizes.z)) : colour;
            vec4 box = mix(vec4(unpack(vB.x), alphas.y), vec4(colour, mix(alphas.x, vD.w, down)), face);
            box.a *= whole;
            if (alphas.z == 0.0)
                return box;
            float away = edge(p + vec2(0.0, vD.x), extent, radius) / max(vD.y * 0.5, 0.01);
            float shade = alphas.z / (1.0 + exp(1.702 * away));
            return over(box, vec4(unpack(vB.y), shade));
        }

        #ifdef Soft
        float glyph(vec2 uv, vec4 part)
        {
            vec2 inside = step(part.xy, uv) * step(uv, part.zw);
            return textureLod(uGlyphs, uv, 0.0).a * inside.x * inside.y;
        }

        // A text with a shadow or glow behind it, which is sampled around the glyph's place in the atlas.
        vec4 softText(vec2 uv)
        {
            vec4 part = vec4(floor(vUv.z / 4096.0), mod(vUv.z, 4096.0), floor(vUv.w / 4096.0), mod(vUv.w, 4096.0)) / 4095.0;
            bool glows = vKind.y == 6;
            vec2 reach = glows ? vC.xy : vec2(vC.x * uScale.x / uScale.y);
            vec2 at = glows ? uv : uv + vec2(-vB.x, vB.y) * uScale.x / uScale.y;
            float sum = 0.0, weights = 0.0;
            for (int y = -2; y <= 2; y++)
                for (int x = -2; x <= 2; x++)
                {
                    float weight = exp(-float(x * x + y * y) * 0.4);
                    sum += glyph(at + vec2(x, y) * reach * 0.5, part) * weight;
                    weights += weight;
                }
            float behind = sum / weights;
            behind = glows ? min(behind * 2.0, 1.0) : behind;
            return over(vec4(vColour.rgb, glyph(uv, part)), vec4(vA.rgb, vA.a * behind));
        }

        #endif

        vec4 picture(int number, vec2 uv)
        {
            uv.y = uBelow[number] > 0.0 ? 1.0 - uv.y : uv.y;
            vec4 colour = number == 0 ? textureLod(uPicture0, uv, 0.0) : textureLod(uPicture1, uv, 0.0);
            return vec4(colour.rgb / max(colour.a, 0.004), colour.a);
        }

        #ifdef Soft
        vec4 blurred(int number, vec2 uv)
        {
            vec2 reach = vC.x * uScale.x * vec2(length(vec2(dFdx(uv.x), dFdy(uv.x))), length(vec2(dFdx(uv.y), dFdy(uv.y))));
            vec4 sum = vec4(0.0);
            for (int y = -2; y <= 2; y++)
                for (int x = -2; x <= 2; x++)
                {
                    vec4 colour = picture(number, uv + vec2(x, y) * reach * 0.5);
                    sum += vec4(colour.rgb * colour.a, colour.a) * exp(-float(x * x + y * y) * 0.4);
                }
            return vec4(sum.rgb / max(sum.a, 0.0001), sum.a / 9.148);
        }

        #endif

        void main()
        {
            vec4 colour = vColour;
            float pixels = 1.0 / max(length(vec2(dFdx(vPlace.x), dFdy(vPlace.x))), 0.00001);
            float own = 1.0 / max(length(vec2(dFdx(vUv.x), dFdy(vUv.x))), 0.00001);
            #ifndef Wide
            if (vKind.x == 1)
            {
                colour.a *= textureLod(uGlyphs, vUv.xy, 0.0).a;
                #ifdef Soft
                if (vKind.y >= 5)
                    colour = vec4(1.0, 1.0, 1.0, vColour.a) * softText(vUv.xy);
                #endif
            }
            else if (vKind.x == 2)
                colour *= skin(vUv.xy, vUv.zw, own);
            #endif
            if (vKind.x >= 3)
            {
                #ifdef Soft
                if (vKind.y == 4)
                    colour *= blurred(vKind.x - 3, vUv.xy);
                else
                #endif
                    colour *= picture(vKind.x - 3, vUv.xy);
            }
            if (vKind.y >= 1 && vKind.y <= 3)
            {
                colour.rgb = vKind.y == 3 ? vec3(0.090, 0.141, 0.239) : vec3(dot(colour.rgb, vec3(0.299, 0.587, 0.114)));
                colour.a *= vKind.y == 1 ? 1.0 : vKind.y == 2 ? 0.55 : 0.5;
            }
            vec2 inside = step(vClip.xy, vPlace) * step(vPlace, vClip.zw);
            colour.a *= inside.x * inside.y;
            if (vRadius > 0.0)
            {
                vec2 middle = (vRound.xy + vRound.zw) * 0.5;
                colour.a *= clamp(0.5 - edge(vPlace - middle, vRound.zw - middle, vRadius) * pixels, 0.0, 1.0);
            }
            oColour = colour;
        }
        """;
}
