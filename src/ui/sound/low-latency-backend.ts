import { pause } from '#base/pause.ts';
import { decodeAudio, openAudioContext, wakeSoundSystem } from '#platform/audio.ts';
import { hasBeenTouched, touches } from '#platform/touches.ts';
import { LoadedSamples } from './loaded-samples.ts';
import {
  fadeMs,
  latestStartMs,
  maxVoices,
  microsecondsSince,
  type PlaybackReport,
  type SoundBackend,
} from './sound-backend.ts';

interface Voice {
  readonly asset: string;
  readonly source: AudioBufferSourceNode;
  readonly gain: GainNode;
}

/** Long enough that a voice cut short doesn't click. */
const cutMs = 8;

/** Mixes decoded samples: they start at once and may overlap. */
export class LowLatencyBackend implements SoundBackend {
  readonly #samples = new LoadedSamples(decodeBlob);
  /** The voices that sound, the oldest first. */
  readonly #voices = new Set<Voice>();
  #context: AudioContext | undefined;
  /** What the context's clock showed at the last touch. */
  #lastClock = { atMs: 0, seconds: -1 };
  #stops = 0;
  /** After everything was stopped the audio hardware sleeps until the next sound. */
  #resting = false;

  constructor() {
    if (!globalThis.AudioContext) throw new Error('no Web Audio');
    touches.listen(() => this.#wake());
  }

  /** There is no context before the first touch, since a browser lets none run earlier. */
  async init(): Promise<void> {
    if (hasBeenTouched()) this.#context ??= openAudioContext();
    else void wakeSoundSystem();
  }

  preload(assets: readonly string[]): Promise<void> {
    return this.#samples.preload(assets);
  }

  async play(asset: string, rate: number, volume: number): Promise<PlaybackReport> {
    const askedMs = performance.now();
    const stops = this.#stops;
    const refused = (note: string): PlaybackReport => ({ asset, accepted: false, note });
    const context = this.#context;
    if (!context) return refused('not touched yet');
    this.#resting = false;

    let sample: AudioBuffer;
    try {
      [sample] = await Promise.all([this.#samples.load(asset), running(context)]);
    } catch (error) {
      return refused(`not loaded: ${error}`);
    }
    if (performance.now() - askedMs > latestStartMs) return refused('too late');
    if (stops !== this.#stops) return refused('stopped');

    const startMs = performance.now();
    this.#start(context, asset, sample, rate, volume);
    return { asset, accepted: true, apiUs: microsecondsSince(startMs) };
  }

  #start(
    context: AudioContext,
    asset: string,
    sample: AudioBuffer,
    rate: number,
    volume: number,
  ): void {
    const source = new AudioBufferSourceNode(context, { buffer: sample, playbackRate: rate });
    const gain = new GainNode(context, { gain: volume });
    const voice = { asset, source, gain };
    source.connect(gain).connect(context.destination);
    source.onended = () => {
      gain.disconnect();
      this.#voices.delete(voice);
    };
    if (this.#voices.size >= maxVoices) this.#end(this.#voices.values().next().value!, cutMs);
    this.#voices.add(voice);
    source.start();
  }

  #end(voice: Voice, withinMs: number): void {
    const { gain } = voice.gain;
    const now = voice.gain.context.currentTime;
    const end = now + withinMs / 1000;
    gain.setValueAtTime(gain.value, now);
    gain.linearRampToValueAtTime(0, end);
    voice.source.stop(end);
    this.#voices.delete(voice);
  }

  fade(asset: string): void {
    for (const voice of [...this.#voices]) {
      if (voice.asset === asset) this.#end(voice, fadeMs);
    }
  }

  stopAll(): void {
    this.#stops++;
    for (const voice of [...this.#voices]) this.#end(voice, cutMs);
    this.#resting = true;
    setTimeout(() => {
      if (this.#resting) void this.#context?.suspend().catch(() => {});
    }, cutMs * 2);
  }

  /** A call or a change of headphones may leave audio standing still; a touch sets it going. */
  #wake(): void {
    const context = this.#context;
    if (!context || this.#resting) return;
    if (context.state !== 'running') void context.resume().catch(() => {});

    const nowMs = performance.now();
    if (nowMs - this.#lastClock.atMs < 1000) return;
    const hasStoodStill = context.currentTime === this.#lastClock.seconds;
    this.#lastClock = { atMs: nowMs, seconds: context.currentTime };
    if (!hasStoodStill) return;
    void context.close().catch(() => {});
    this.#voices.clear();
    this.#context = undefined;
  }
}

async function decodeBlob(file: Blob): Promise<AudioBuffer> {
  return decodeAudio(await file.arrayBuffer());
}

/** Ends when the context runs, or when it is too late for the sound that waits for it. */
async function running(context: AudioContext): Promise<void> {
  if (context.state === 'running') return;
  await Promise.race([context.resume(), pause(latestStartMs + 1)]);
}
