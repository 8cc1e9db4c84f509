/*
 * Loads the noise image, checks that the shader builds, and paints the wash with WebGL. The loaded
 * noise is shared by the whole module, while each painter has its own context, program and
 * textures. loadInkWash has to succeed before a painter can be made, since the constructor throws
 * without the noise. After that, each paint reads the controller's present state and draws one
 * frame.
 */
import noiseUrl from '../../../assets/shaders/ink_noise.png?url';
import shaderSource from '../../../assets/shaders/ink_wash.frag?raw';
import type { HookedCardController } from './hooked-card-controller.ts';

/**
 * Clip space runs from -1 to 1 with y upwards; place runs from 0 to 1 with y downwards. The top
 * left corner (-1, 1) becomes (0, 0).
 */
const vertexSource = `#version 300 es
in vec2 corner_;
out vec2 place;
void main() {
  place = vec2(0.5 + 0.5 * corner_.x, 0.5 - 0.5 * corner_.y);
  gl_Position = vec4(corner_, 0.0, 1.0);
}`;

interface InkWash {
  readonly noise: ImageBitmap;
}

let loading: Promise<InkWash | undefined> | undefined;
let loaded: InkWash | undefined;

async function load(): Promise<InkWash | undefined> {
  try {
    const answer = await fetch(noiseUrl);
    if (!answer.ok) throw new Error(`${answer.status} for the noise`);
    const noise = await createImageBitmap(await answer.blob());
    // Building the program once on a tiny canvas shows a shader that won't compile before any card
    // relies on it. The trial context is given up at once, because browsers limit how many may
    // live.
    const trial = new OffscreenCanvas(1, 1).getContext('webgl2');
    if (!trial) throw new Error('no WebGL');
    buildProgram(trial);
    trial.getExtension('WEBGL_lose_context')?.loseContext();
    loaded = { noise };
  } catch (error) {
    console.warn(`InkWash: shader unavailable, using fallback (${error})`);
    loading = undefined;
  }
  // A failure gives undefined instead of a rejection, so callers can chain on the promise without
  // a catch.
  return loaded;
}

/** Fetches what the wash is painted with, once; where it can't be had, the next wash tries again. */
export function loadInkWash(): Promise<InkWash | undefined> {
  loading ??= load();
  return loading;
}

export const inkWashReady = (): boolean => loaded !== undefined;

/**
 * Throws with the log of the failed step. Both load and the card layer catch that, and the wash
 * goes on in its CSS look.
 */
function buildProgram(gl: WebGL2RenderingContext): WebGLProgram {
  const program = gl.createProgram();
  const sources = [
    [gl.VERTEX_SHADER, vertexSource],
    [gl.FRAGMENT_SHADER, shaderSource],
  ] as const;
  for (const [kind, source] of sources) {
    const shader = gl.createShader(kind)!;
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
    const log = gl.getShaderInfoLog(shader);
    if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) throw new Error(log ?? 'no shader');
  }
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS))
    throw new Error(gl.getProgramInfoLog(program) ?? 'no program');
  return program;
}

export interface InkWashLook {
  /** In pixels of the page, as the corner radius and the controller's points are. */
  readonly width: number;
  readonly height: number;
  readonly radius: number;
  /** The paper that is left behind, by its three shares of light. */
  readonly paper: readonly [number, number, number];
  readonly steps: number;
}

/** Paints a card that is being washed, on a canvas of its own. */
export class InkWashPainter {
  readonly #gl: WebGL2RenderingContext;
  readonly #places = new Map<string, WebGLUniformLocation | null>();
  readonly #program: WebGLProgram;

  constructor(canvas: HTMLCanvasElement, card: CanvasImageSource) {
    const gl = canvas.getContext('webgl2', { premultipliedAlpha: true, antialias: false });
    if (!gl || !loaded) throw new Error('no WebGL');
    this.#gl = gl;
    this.#program = buildProgram(gl);
    // biome-ignore lint/correctness/useHookAtTopLevel: a call of WebGL's
    gl.useProgram(this.#program);
    gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
    // Four corners, in the order of a triangle strip, cover the whole canvas; the draw call in
    // paint counts on this order and number.
    gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([-1, -1, 1, -1, -1, 1, 1, 1]), gl.STATIC_DRAW);
    const corner = gl.getAttribLocation(this.#program, 'corner_');
    gl.enableVertexAttribArray(corner);
    gl.vertexAttribPointer(corner, 2, gl.FLOAT, false, 0, 0);
    // The program must be in use by now, as bind also sets the sampler uniform. Both textures stay
    // on their units for the painter's life, so paint never binds them again. The card is clamped
    // so that its edges don't bleed in from the opposite side, while the noise repeats.
    this.#bind('card', 0, card, gl.CLAMP_TO_EDGE);
    this.#bind('noise', 1, loaded.noise, gl.REPEAT);
  }

  #bind(name: string, unit: number, picture: CanvasImageSource, wrap: number): void {
    const gl = this.#gl;
    gl.activeTexture(gl.TEXTURE0 + unit);
    gl.bindTexture(gl.TEXTURE_2D, gl.createTexture());
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture as TexImageSource);
    // The minifying filter below reads mipmaps; without them the texture would be incomplete and
    // sample as black.
    gl.generateMipmap(gl.TEXTURE_2D);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR_MIPMAP_LINEAR);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, wrap);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, wrap);
    gl.uniform1i(this.#place(name), unit);
  }

  /**
   * Looks each name up once. A uniform the program doesn't have is remembered as null too, and
   * WebGL ignores writes to a null location.
   */
  #place(name: string): WebGLUniformLocation | null {
    if (!this.#places.has(name))
      this.#places.set(name, this.#gl.getUniformLocation(this.#program, name));
    return this.#places.get(name) ?? null;
  }

  /** The browser may take the graphics card away at any time. */
  get isLost(): boolean {
    return this.#gl.isContextLost();
  }

  paint(controller: HookedCardController, look: InkWashLook): void {
    const gl = this.#gl;
    const { width, height, radius, paper, steps } = look;
    const { soakAmount, liftAmount, pressOrigin, soakSeconds } = controller;
    // The viewport is in canvas pixels, but size, origin and radius are in page pixels. At a ratio
    // of 2.5, a card 300 wide has a viewport of 750 and a size of 300.
    gl.viewport(0, 0, gl.drawingBufferWidth, gl.drawingBufferHeight);
    gl.uniform2f(this.#place('size'), width, height);
    gl.uniform1f(this.#place('soak'), soakAmount);
    gl.uniform1f(this.#place('lift'), liftAmount);
    gl.uniform2f(this.#place('origin'), pressOrigin.x, pressOrigin.y);
    gl.uniform1f(this.#place('seconds'), soakSeconds);
    gl.uniform2f(this.#place('corner'), 0, 0);
    gl.uniform2f(this.#place('area'), width, height);
    gl.uniform1f(this.#place('radius'), radius);
    gl.uniform3f(this.#place('paper'), ...paper);
    gl.uniform1f(this.#place('steps'), steps);
    gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);
  }

  dispose(): void {
    // Giving up the context releases its textures, buffer and program without waiting for garbage
    // collection. The painter can't paint afterwards.
    this.#gl.getExtension('WEBGL_lose_context')?.loseContext();
  }
}
