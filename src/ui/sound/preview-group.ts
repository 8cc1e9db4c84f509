import type { HapticPulse } from '#platform/haptics.ts';
import { profileRenditionId, renditionFor, soundKeySpec } from './sound-catalogue.ts';
import { type SoundCue, soundCues } from './sound-cues.ts';
import { type SoundGroup, soundOff } from './sound-groups.ts';
import { type SoundProfile, withGroup } from './sound-profile.ts';
import type { PlayCueOptions, SoundService } from './sound-service.ts';

interface Step {
  readonly atMs: number;
  readonly pulse: HapticPulse;
  readonly cue: SoundCue;
  readonly options?: PlayCueOptions;
}

const { tick, settle, strike, paper, paperSettle, seal } = soundCues;
const coinToss: SoundCue = { ...soundCues.coinToss, minIntervalMs: 0 };
const coinLand: SoundCue = { ...soundCues.coinLand, minIntervalMs: 0 };

/** A small scene for each group, as the app would play it. */
const previews: Record<SoundGroup, readonly Step[]> = {
  dial: [
    { atMs: 0, pulse: 'selection', cue: tick, options: { intensity: 2 } },
    { atMs: 65, pulse: 'selection', cue: tick, options: { intensity: 2 } },
    { atMs: 130, pulse: 'selection', cue: tick, options: { intensity: 2 } },
    { atMs: 345, pulse: 'light', cue: settle },
  ],
  cast: [{ atMs: 0, pulse: 'heavy', cue: strike, options: { fadeLastBell: true } }],
  flip: [{ atMs: 0, pulse: 'selection', cue: paper }],
  card: [{ atMs: 0, pulse: 'selection', cue: paperSettle }],
  coin: [
    { atMs: 0, pulse: 'light', cue: coinToss },
    { atMs: 120, pulse: 'light', cue: coinLand, options: { sampleIndex: 0 } },
    { atMs: 190, pulse: 'light', cue: coinLand, options: { sampleIndex: 1 } },
    { atMs: 260, pulse: 'medium', cue: coinLand, options: { sampleIndex: 2 } },
  ],
  seal: [{ atMs: 0, pulse: 'medium', cue: seal }],
};

/** What is left of a group that was silenced. */
const silentPulses: Record<SoundGroup, HapticPulse> = {
  dial: 'selection',
  cast: 'heavy',
  flip: 'selection',
  card: 'selection',
  coin: 'medium',
  seal: 'medium',
};

let latestPreview = 0;

/** Lets someone hear and feel an option of a group; ends a preview that still runs. */
export async function previewGroup(
  sound: SoundService,
  group: SoundGroup,
  id: string,
): Promise<void> {
  const preview = ++latestPreview;
  if (id === soundOff) {
    sound.haptic(silentPulses[group]);
    return;
  }
  const profile = withGroup(sound.profile, group, id);
  const steps = previews[group];
  // The rhythm holds only when every sample is there from the start.
  await sound.preload(steps.flatMap(({ cue }) => samplesOf(cue, profile)));

  for (const { atMs, pulse, cue, options } of steps) {
    setTimeout(() => {
      if (preview !== latestPreview || !sound.soundsEnabled) return;
      sound.haptic(pulse);
      sound.playCue(cue, { ...options, profile });
    }, atMs);
  }
}

function samplesOf(cue: SoundCue, profile: SoundProfile): string[] {
  const spec = soundKeySpec(cue.soundKey)!;
  const { samples } = renditionFor(spec, profileRenditionId(cue.soundKey, profile));
  return samples.map((sample) => sample.asset);
}
