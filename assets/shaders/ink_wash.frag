#version 300 es
// Washes a printed card: water spreads from the place that was pressed, the print runs in it, and
// in the end only the paper is left.
precision highp float;

uniform vec2 size;
uniform float soak;
uniform float lift;
uniform vec2 origin;
uniform float seconds;
uniform vec2 corner;
uniform vec2 area;
uniform float radius;
uniform vec3 paper;
uniform float steps;
uniform sampler2D card;
uniform sampler2D noise;

in vec2 place;
out vec4 color;

float insideCorners(vec2 point) {
  vec2 half_ = 0.5 * area;
  vec2 beyond = abs(point - corner - half_) - half_ + radius;
  float distance_ = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
  return clamp(0.5 - distance_, 0.0, 1.0);
}

/** What the print takes from the light of the paper. */
vec3 inkAt(vec2 point, float blur) {
  return paper - textureLod(card, point / size, blur).rgb;
}

void main() {
  vec2 point = place * size;
  float scale = size.x / 334.0;
  vec3 clouds = texture(noise, point / (300.0 * scale)).rgb;
  vec3 drift = texture(noise, point / (170.0 * scale) + vec2(0.02, -0.05) * seconds).rgb;

  // Water: from the finger outwards, in tongues.
  float reach = soak * (1.25 + 0.5 * clouds.r) + lift;
  float away = distance(point, origin) / length(size);
  float wet = smoothstep(0.0, 0.32, reach - away - 0.06);

  // Ink runs where the water goes, and downwards.
  vec2 flow = vec2(drift.r - 0.5, drift.g - 0.42 + 0.25 * soak);
  float far_ = scale * wet * (5.0 * soak + 34.0 * soak * soak + 60.0 * lift);
  float blur = wet * (0.6 + 3.4 * soak + 2.2 * lift);
  vec3 ink = vec3(0.0);
  float total = 0.0;
  for (float step_ = 0.0; step_ < 8.0; step_ += 1.0) {
    if (step_ >= steps) break;
    float share = step_ / steps;
    float weight = 1.0 - 0.6 * share;
    ink += weight * inkAt(point - flow * far_ * (0.25 + 1.5 * share), blur * (0.35 + share));
    total += weight;
  }
  ink /= total;
  // What has not run yet keeps its edge for a while.
  ink = mix(inkAt(point, 0.0), ink, smoothstep(0.0, 0.7, wet * (0.4 + soak)));

  float thins = 1.0 - 0.35 * wet * soak * soak;
  float goes = 1.0 - smoothstep(0.1 + 0.35 * clouds.g, 0.6 + 0.35 * clouds.g, lift);
  vec3 damp = paper * (1.0 - 0.035 * wet * (1.0 - lift));
  float cover = insideCorners(point);
  color = vec4((damp - ink * thins * goes) * cover, cover);
}
