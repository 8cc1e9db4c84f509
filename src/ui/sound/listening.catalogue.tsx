/*
 * Renders a page on which sounds are tried by hand, with a log of what became of each play. The
 * chosen back-end is wrapped by listened, which reports every finished play to the page's state.
 * Cues and gestures go through a SoundService built on that wrapped back-end, while single files
 * are played on it directly, so both end up in the same log. Choosing another back-end builds a
 * new pair and stops the voices of the old service; the log carries on.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import type { CataloguePage } from '../catalogue-page.ts';
import { Pressable } from '../controls/pressable.tsx';
import { RadioGroup } from '../controls/radio-group.tsx';
import { SettingsPage } from '../controls/settings/settings-page.tsx';
import styles from './listening.module.css';
import { LowLatencyBackend } from './low-latency-backend.ts';
import { MediaPlayerBackend } from './media-player-backend.ts';
import * as playCues from './play-cues.ts';
import { SilentBackend } from './silent-backend.ts';
import type { PlaybackReport, SoundBackend } from './sound-backend.ts';
import { fallbackAssets, soundCatalogue } from './sound-catalogue.ts';
import { type SoundCue, soundCues } from './sound-cues.ts';
import { browserSoundDevice, SoundService } from './sound-service.ts';

/**
 * Functions rather than instances, so that a back-end is built only when it is chosen. The first
 * two throw from their constructors where the browser lacks the audio interface they need.
 */
const backends = {
  'Mixed samples': () => new LowLatencyBackend(),
  'Media players': () => new MediaPlayerBackend(),
  Silence: () => new SilentBackend('chosen'),
} satisfies Record<string, () => SoundBackend>;

/**
 * Because the table uses satisfies and no annotation, this is the union of its three exact names
 * and not just string.
 */
type BackendName = keyof typeof backends;

interface Played {
  /**
   * Counts up from 1 and serves as the key of the list item, so an entry keeps its identity while
   * newer ones push it down.
   */
  readonly number: number;
  readonly rate: number;
  readonly volume: number;
  readonly report: PlaybackReport;
}

/** A back-end that tells what it was asked to play and what became of it. */
function listened(
  backend: SoundBackend,
  onPlayed: (play: Omit<Played, 'number'>) => void,
): SoundBackend {
  // Passes each call on unchanged; only play does something more.
  return {
    init: () => backend.init(),
    preload: (assets) => backend.preload(assets),
    fade: (asset) => backend.fade(asset),
    stopAll: () => backend.stopAll(),
    // The entry is made once the play has settled, so the log follows the order in which plays
    // finish, not the order of the taps. Refused plays are logged too, as they resolve with a
    // report; a play that rejects passes its error on without an entry.
    async play(asset, rate, volume) {
      const report = await backend.play(asset, rate, volume);
      onPlayed({ rate, volume, report });
      return report;
    },
  };
}

/**
 * Neither the sound key nor the fallback file is in the catalogue, which lets one try what happens
 * when both are wanting. The rest is taken from the tick.
 */
const missing: SoundCue = {
  ...soundCues.tick,
  name: 'missing',
  soundKey: 'missing',
  fallbackAsset: 'audio/missing.wav',
};

type Gesture = (sound: SoundService) => void;

/**
 * Each entry is called with the service alone, so the cue functions listed directly run with their
 * default options. An entry that needs a cue or an intensity wraps its call.
 */
const gestures: Record<string, Gesture> = {
  Strike: playCues.playStrike,
  'Seal press': playCues.playSealPress,
  'Paper flip': playCues.playPaperFlipCue,
  Rise: playCues.playRiseCue,
  Sink: playCues.playSinkCue,
  Rinse: playCues.playRinseCue,
  Settle: playCues.playSettleCue,
  'Paper settle': playCues.playPaperSettleCue,
  'Coin toss': playCues.playCoinTossCue,
  'Crown tick': (sound) => playCues.playCrownCue(sound, soundCues.tick, { intensity: 3 }),
  'Crown major': (sound) => playCues.playCrownCue(sound, soundCues.dialMajor),
  'Crown settle': playCues.playCrownSettleCue,
  'A missing file': (sound) => sound.playCue(missing),
};

/**
 * Stands in the address while the bell rings, which is how the ringing outlives a reload: the
 * page's first state is read from it.
 */
const ringMark = '#ring';

function ListeningPage() {
  const [backend, setBackend] = useState<BackendName>('Mixed samples');
  const [played, setPlayed] = useState<readonly Played[]>([]);
  const [intensity, setIntensity] = useState(0);
  const [rings, setRings] = useState(location.hash === ringMark);

  // The service gets a factory that hands back the very back-end used for direct plays, so the two
  // share voices, loaded samples and log. New entries go to the front and take the number of the
  // newest plus one, or 1 in an empty log.
  const { sound, direct } = useMemo(() => {
    const open = () =>
      listened(backends[backend](), (play) =>
        setPlayed((before) => [{ ...play, number: (before[0]?.number ?? 0) + 1 }, ...before]),
      );
    const direct = open();
    return { direct, sound: new SoundService({ ...browserSoundDevice, backends: [() => direct] }) };
  }, [backend]);
  // The cleanup belongs to the service of its own run, so after a switch the old voices are
  // stopped and not those of the new service.
  useEffect(() => {
    void sound.initAndPreload();
    return () => sound.stopAllVoices();
  }, [sound]);

  // Replacing the entry leaves no trail in the browser's history, and its state is handed back as
  // it was. Since the effect depends on the service as well, a switch of back-end restarts the
  // timer with the new one; the first strike comes after two seconds.
  useEffect(() => {
    history.replaceState(history.state, '', rings ? ringMark : location.pathname);
    if (!rings) return;
    const timer = setInterval(() => sound.playCue(soundCues.strike), 2000);
    return () => clearInterval(timer);
  }, [rings, sound]);

  // Comes past the service, at the file's own speed and level. The back-end is initialised first,
  // as LowLatencyBackend refuses to play until init has opened its context after a touch.
  const playFile = async (asset: string) => {
    await direct.init();
    await direct.play(asset, 1, 1);
  };

  // The log shows the five newest plays. Volume is a factor and is shown in decibels: 1 gives 0.0
  // dB, and 0.5 gives 20 × log10(0.5), about −6.0 dB.
  return (
    <SettingsPage title="Listening">
      <ol className={styles.log} aria-live="polite" data-testid="played">
        {played.slice(0, 5).map(({ number, rate, volume, report }) => (
          <li key={number} value={number}>
            {number}. {report.asset.replace(/^assets\/audio\/v2\//, '')} × {rate.toFixed(3)},{' '}
            {(20 * Math.log10(volume)).toFixed(1)} dB{' '}
            {report.accepted ? `${report.apiUs ?? 0} µs` : '—'} {report.note}
          </li>
        ))}
        {played.length === 0 && <li>Nothing has sounded yet.</li>}
      </ol>
      <Part title="Played by">
        <RadioGroup label="Played by">
          <div className={styles.buttons}>
            {(Object.keys(backends) as BackendName[]).map((name) => (
              <Button
                key={name}
                role="radio"
                aria-checked={name === backend}
                onTap={() => setBackend(name)}
              >
                {name}
              </Button>
            ))}
          </div>
        </RadioGroup>
      </Part>
      <Part title="Pulses">
        {(['selection', 'light', 'medium', 'heavy'] as const).map((kind) => (
          <Button key={kind} onTap={() => sound.haptic(kind)}>
            {kind}
          </Button>
        ))}
      </Part>
      <Part title="Cues">
        <label className={styles.intensity}>
          Intensity {intensity}
          <input
            type="range"
            max={9}
            step={0.5}
            value={intensity}
            onChange={(event) => setIntensity(event.target.valueAsNumber)}
          />
        </label>
        {Object.values(soundCues).map((cue) => (
          <Button key={cue.name} onTap={() => sound.playCue(cue, { intensity })}>
            {cue.name}
          </Button>
        ))}
      </Part>
      <Part title="With their pulses">
        {Object.entries(gestures).map(([name, play]) => (
          <Button key={name} onTap={() => play(sound)}>
            {name}
          </Button>
        ))}
        <Button aria-pressed={rings} onTap={() => setRings(!rings)}>
          Ring every two seconds, also after a reload
        </Button>
      </Part>
      {soundCatalogue.map(({ key, renditions }) => (
        <Part key={key} title={key}>
          {renditions.map(({ id, samples }) => (
            <div key={id} className={styles.buttons}>
              <span className={styles.rendition}>{id}</span>
              {samples.map(({ name, asset }) => (
                <Button key={name} onTap={() => playFile(asset)}>
                  {name}
                </Button>
              ))}
            </div>
          ))}
        </Part>
      ))}
      <Part title="In place of what is missing">
        {fallbackAssets.map((asset) => (
          <Button key={asset} onTap={() => playFile(asset)}>
            {asset}
          </Button>
        ))}
      </Part>
    </SettingsPage>
  );
}

function Part({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  return (
    <section className={styles.part}>
      <h2>{title}</h2>
      <div className={styles.buttons}>{children}</div>
    </section>
  );
}

/**
 * The class comes after the spread, so it wins over one given in the props.
 */
function Button(props: Parameters<typeof Pressable>[0]) {
  return <Pressable {...props} className={styles.button} />;
}

export default {
  id: 'listening',
  title: 'Listening',
  Component: ListeningPage,
} satisfies CataloguePage;
