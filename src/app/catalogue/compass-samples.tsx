import { useEffect, useMemo, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { HeadingReadout } from '#place/compass/heading-readout.tsx';
import { HeadingService } from '#place/compass/heading-service.ts';
import {
  looksAlike,
  nothingObserved,
  observedDirectionCaption,
  onHeadingState,
} from '#place/compass/trigram-heading.ts';
import type { LocationFix } from '#place/location/location-fix.ts';
import { StandInHeading } from '#place/stand-ins.ts';
import { useServices } from '#services/use-services.ts';
import { trigramByNumber } from '#signs/tables/trigrams.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import styles from './place-samples.module.css';

/**
 * Latitude and longitude in hundredths of a degree, as `latE2` and `lonE2` want them: 4814 is
 * 48.14° and 14000 is 140°. The keys double as the option texts of the select.
 */
const places = {
  nowhere: undefined,
  Munich: [4814, 1158],
  '86° N 140° E': [8600, 14000],
} as const;

type PlaceName = keyof typeof places;

/**
 * `nowhere` maps to undefined, which the `&&` passes on, so the service is told that no fix
 * exists.
 */
function fixAt(name: PlaceName): LocationFix | undefined {
  const place = places[name];
  return place && { latE2: place[0], lonE2: place[1], source: 'city', sampledAtMs: 0 };
}

export function CompassSamples() {
  const { heading, platform } = useServices();
  const [isReal, setIsReal] = useState(false);
  const [place, setPlace] = useState<PlaceName>('nowhere');
  const [angle, setAngle] = useState(350);
  const [accuracy, setAccuracy] = useState(15);
  const [isSilent, setIsSilent] = useState(false);

  // Compass and service are made as a pair, since the service must listen to the very compass the
  // timer sends to. Another place makes a new pair, and with it `Observed` starts over from
  // nothing.
  const standIn = useMemo(() => {
    const compass = new StandInHeading();
    const { clock } = platform;
    const service = new HeadingService({ clock, heading: compass }, async () => fixAt(place));
    return { compass, service };
  }, [platform, place]);
  // Repeats the same reading 20 times a second while the sliders rest, as a live sensor would.
  // Moving a slider replaces the timer, because the old one has the old angle in its closure.
  // Silencing leaves the service subscribed but without news.
  useEffect(() => {
    if (isSilent) return;
    const timer = setInterval(() => standIn.compass.send({ magnetic: angle, accuracy }), 50);
    return () => clearInterval(timer);
  }, [standIn, angle, accuracy, isSilent]);
  const service = isReal ? heading : standIn.service;

  // Access is asked for before the switch, so a rejected request leaves the page on the source it
  // had. The same handler switches back.
  const listenToReal = async () => {
    await heading.requestAccess();
    setIsReal(!isReal);
  };
  return (
    <Samples title="Compass">
      <Observed service={service} />
      <div className={styles.compass} hidden={isReal}>
        <label>
          Angle
          <input
            type="range"
            max={359}
            value={angle}
            onChange={(event) => setAngle(event.target.valueAsNumber)}
          />
          {angle}°
        </label>
        <label>
          Accuracy
          <input
            type="range"
            min={-1}
            max={40}
            value={accuracy}
            onChange={(event) => setAccuracy(event.target.valueAsNumber)}
          />
          {accuracy}°
        </label>
        <label>
          Place
          <select value={place} onChange={(event) => setPlace(event.target.value as PlaceName)}>
            {Object.keys(places).map((name) => (
              <option key={name}>{name}</option>
            ))}
          </select>
        </label>
      </div>
      <SampleButton onTap={() => setIsSilent(!isSilent)}>
        {isSilent ? 'Let it speak' : 'Silence it'}
      </SampleButton>
      <SampleButton onTap={listenToReal}>
        {isReal ? 'Use the stand-in' : "Use the device's compass"}
      </SampleButton>
    </Samples>
  );
}

function Observed({ service }: { readonly service: HeadingService }) {
  const text = useText();
  const [observed, setObserved] = useState(nothingObserved);
  // A new service must not inherit candidates gathered from the old one, hence the reset before
  // subscribing. What `headingStream` returns serves as the effect's cleanup and ends the
  // subscription.
  useEffect(() => {
    setObserved(nothingObserved);
    return service.headingStream((state) =>
      setObserved((before) => {
        const after = onHeadingState(before, state);
        // Returning the old object lets React skip the render when the new state would look the
        // same, which matters at 20 readings a second.
        return looksAlike(before, after) ? before : after;
      }),
    );
  }, [service]);
  const { state, candidates } = observed;
  // Splits one case off from `unavailable`, so that the page tells a compass disabled near a pole
  // from one that is missing for another reason. Before the first state this is undefined and the
  // page shows "waiting".
  const kind = state?.kind === 'unavailable' && state.isPolarDisabled ? 'polar' : state?.kind;
  return (
    <div className={styles.compass}>
      <p>
        <span data-testid="heading-state">{kind ?? 'waiting'}</span>{' '}
        <HeadingReadout service={service} />
      </p>
      <p role="status" data-testid="heading-trigrams">
        {candidates.map((number) => trigramByNumber(number).name).join(' ')}
      </p>
      <p data-testid="heading-caption">{observedDirectionCaption(observed, text)}</p>
    </div>
  );
}
