import { pause } from '#base/pause.ts';
import type { HapticPulse } from '#platform/haptics.ts';
import { type SoundCue, soundCues } from './sound-cues.ts';
import { type SoundGroup, soundOff } from './sound-groups.ts';
import { withGroup } from './sound-profile.ts';
import type { PlayCueOptions, SoundService } from './sound-service.ts';

interface Step {
  /** Since the step before. */
  readonly afterMs: number;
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
    { afterMs: 0, pulse: 'selection', cue: tick, options: { intensity: 2 } },
    { afterMs: 65, pulse: 'selection', cue: tick, options: { intensity: 2 } },
    { afterMs: 65, pulse: 'selection', cue: tick, options: { intensity: 2 } },
    { afterMs: 215, pulse: 'light', cue: settle },
  ],
  cast: [{ afterMs: 0, pulse: 'heavy', cue: strike, options: { fadeLastBell: true } }],
  flip: [{ afterMs: 0, pulse: 'selection', cue: paper }],
  card: [{ afterMs: 0, pulse: 'selection', cue: paperSettle }],
  coin: [
    { afterMs: 0, pulse: 'light', cue: coinToss },
    { afterMs: 120, pulse: 'light', cue: coinLand, options: { sampleIndex: 0 } },
    { afterMs: 70, pulse: 'light', cue: coinLand, options: { sampleIndex: 1 } },
    { afterMs: 70, pulse: 'medium', cue: coinLand, options: { sampleIndex: 2 } },
  ],
  seal: [{ afterMs: 0, pulse: 'medium', cue: seal }],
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
  await sound.preloadCues(
    steps.map(({ cue }) => cue),
    profile,
  );
  for (const { afterMs, pulse, cue, options } of steps) {
    if (afterMs > 0) await pause(afterMs);
    if (preview !== latestPreview || !sound.soundsEnabled) return;
    sound.haptic(pulse);
    sound.playCue(cue, { ...options, profile });
  }
}
