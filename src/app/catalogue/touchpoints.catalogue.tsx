/*
 * Shows a catalogue page on which an installation is put together from a few choices and its
 * interruptions are tried out. Each change of a choice, and each tap on the start button, has
 * startSample make new touchpoints over the same in-memory preferences. These go to the controls
 * for holds, claims and reviews, to the views that tell of versions, and through the services
 * context to what is drawn below. What happens is told as lines in a list at the foot of the page.
 */
import { useEffect, useMemo, useReducer, useState } from 'react';
import { MustUpdate } from '#notify/news/must-update.tsx';
import { showReleaseNotes } from '#notify/news/whats-new.tsx';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { AppServices } from '#services/services.ts';
import {
  type TouchpointKind,
  touchpointKinds,
  touchpointMoments,
} from '#services/touchpoints/interruption-rules.ts';
import type { HoldKey } from '#services/touchpoints/touchpoint-service.ts';
import type { Touchpoints } from '#services/touchpoints/touchpoints.ts';
import { UpdateNudge } from '#services/touchpoints/update-nudge.tsx';
import { ServicesContext, useServices } from '#services/use-services.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useListenable, useValue } from '#ui/use-value.ts';
import { NewVersionRow } from '../../me/settings/news-rows.tsx';
import { type SampleInstallation, startSample } from './touchpoint-samples.ts';

/**
 * The first entry of each list is the one in force at the start. The selects are uncontrolled and
 * show their first option by themselves, so the two agree only as long as firstChoice also takes
 * the first.
 */
const choices = {
  version: ['0.1.0', '0.2.0', '2.0.0'],
  seenVersion: ['0.1.0', '0.0.9', '0.2.0'],
  channel: ['web', 'play', 'appStore', 'apk', 'testflight', 'telegram', 'unknown'],
  daysOfUse: [8, 0, 1, 6, 7, 40],
  activeDays: [5, 4, 12],
  daysAhead: [0, 1, 3, 30, 31, 130],
} as const;

/**
 * Gives version 0.1.0, channel web, daysOfUse 8 and so on. Object.fromEntries loses which key has
 * which type, hence the cast; a new field of SampleInstallation therefore brings no type error
 * here when choices lacks it.
 */
const firstChoice = Object.fromEntries(
  Object.entries(choices).map(([name, [first]]) => [name, first]),
) as unknown as SampleInstallation;

const holdKeys: readonly HoldKey[] = ['home_cast', 'sign_flip', 'seal_stamp', 'ask_paper'];

/** Plays every interruption on an installation of one's own making, and tells which rule is against it. */
function TouchpointsPage() {
  const services = useServices();
  // Made once for as long as the page is mounted, so that a new start finds what earlier ones
  // stored. Opening the page anew begins with an empty store.
  const [preferences] = useState(() => memoryPreferences());
  const [installation, setInstallation] = useState(firstChoice);
  // The count itself is shown nowhere. It is a dependency of the memo below, and a higher count is
  // what makes a new session although nothing else has changed.
  const [starts, startAgain] = useReducer((count: number) => count + 1, 0);
  // New lines go in front, and the keys of the list count from its end: of three lines the newest
  // has key 3 and the oldest key 1. So a line keeps its key when another comes before it.
  const [told, tell] = useReducer((lines: readonly string[], line: string) => [line, ...lines], []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: Each start begins a session of its own.
  const touchpoints = useMemo(
    () => startSample(services, preferences, installation, tell),
    [services, preferences, installation, starts],
  );
  // Components below that ask useServices get the sample's touchpoints and, for the rest, the
  // services of the app. The memo keeps the context value the same between starts.
  const inside = useMemo(() => ({ ...services, touchpoints }), [services, touchpoints]);
  return (
    <ServicesContext value={inside}>
      <main>
        <Samples title="Installation">
          {Object.entries(choices).map(([name, options]) => (
            <label key={name}>
              {name}{' '}
              <select
                onChange={({ target }) =>
                  setInstallation({ ...installation, [name]: options[target.selectedIndex] })
                }
              >
                {options.map((option) => (
                  <option key={option}>{option}</option>
                ))}
              </select>
            </label>
          ))}
          <SampleButton onTap={startAgain}>Close and open the app</SampleButton>
        </Samples>
        <Moments touchpoints={touchpoints} tell={tell} />
        <Views touchpoints={touchpoints} services={inside} />
        <ol data-testid="touchpoints-told">
          {told.map((line, place) => (
            <li key={told.length - place}>{line}</li>
          ))}
        </ol>
      </main>
    </ServicesContext>
  );
}

interface MomentsProps {
  readonly touchpoints: Touchpoints;
  readonly tell: (line: string) => void;
}

function Moments({ touchpoints: { service, reviews }, tell }: MomentsProps) {
  // The refusals on the buttons are read from the service while drawing. Only changes of the holds
  // are listened to here, so whatever else may change an answer has to ask for a redraw itself.
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useListenable(service.holdChanges);
  const { heldBy } = service;
  const interrupt = (kind: TouchpointKind, moment: (typeof touchpointMoments)[number]) => {
    // Read before the claim, because a claim that succeeds, and the outcome recorded after it, can
    // change what the service answers. The line told should give the reason that stood at the tap.
    const refusal = service.refusal(kind, moment);
    if (service.tryClaimSlot(kind, moment)) service.recordOutcome(kind, 'shown');
    tell(`${kind} at ${moment}: ${refusal ?? 'shown'}`);
    redraw();
  };
  const dismiss = (kind: TouchpointKind) => {
    service.recordOutcome(kind, 'dismissed');
    tell(`${kind} dismissed`);
    redraw();
  };
  return (
    <>
      <Samples title="Holds">
        {holdKeys.map((key) => (
          <SampleButton
            key={key}
            onTap={() =>
              heldBy.includes(key) ? service.releaseHold(key) : service.acquireHold(key)
            }
          >
            {`${key}${heldBy.includes(key) ? ' ✓' : ''}`}
          </SampleButton>
        ))}
        <SampleButton
          onTap={() => {
            service.markGuidanceDay();
            redraw();
          }}
        >
          An invitation on the home screen
        </SampleButton>
        <SampleButton onTap={() => service.recordFriction()}>Trouble</SampleButton>
      </Samples>
      {touchpointKinds.map((kind) => (
        <Samples key={kind} title={kind}>
          {touchpointMoments.map((moment) => (
            <SampleButton key={moment} onTap={() => interrupt(kind, moment)}>
              {`${moment}: ${service.refusal(kind, moment) ?? 'yes'}`}
            </SampleButton>
          ))}
          <SampleButton onTap={() => dismiss(kind)}>Dismiss</SampleButton>
        </Samples>
      ))}
      <Samples title="Review">
        <SampleButton
          onTap={() => {
            // The decision is asked for only to be told. Scheduling follows whatever the answer
            // was, and comes second so that it can't colour the line.
            tell(`A birth is saved: ${reviews.decide('birthSaved')}`);
            reviews.scheduleAfterBirthSaved();
          }}
        >
          Save a birth
        </SampleButton>
        <SampleButton
          onTap={() => {
            tell(`A seal lands: ${reviews.decide('sealMilestone', { count: 12 })}`);
            reviews.scheduleAfterSeal();
          }}
        >
          Set a seal
        </SampleButton>
      </Samples>
    </>
  );
}

interface ViewsProps {
  readonly touchpoints: Touchpoints;
  /**
   * The services with the sample's touchpoints in them. They are handed over because
   * showReleaseNotes is a plain function, called on a tap, and can't read the context.
   */
  readonly services: AppServices;
}

function Views({ touchpoints, services }: ViewsProps) {
  const { manifest, isNudging } = touchpoints;
  const status = useValue(manifest.platformStatus);
  // Nothing here sets this back, and a new start doesn't either, since Views stays mounted and
  // merely gets other touchpoints.
  const [isCovered, setCovered] = useState(false);
  // An effect, because writing to a notifier while drawing could make its listeners draw in the
  // middle of it. It runs again when a new session brings a notifier of its own.
  useEffect(() => {
    isNudging.value = true;
  }, [isNudging]);
  // Undefined when there are no notices; the button for the release notes is then left out.
  const [newest] = manifest.releaseNotices;
  return (
    <Samples title="Views">
      {newest && (
        <SampleButton onTap={() => void showReleaseNotes(services, newest)}>
          What’s new
        </SampleButton>
      )}
      <SampleButton onTap={() => setCovered(true)}>Too old to go on</SampleButton>
      <pre>{JSON.stringify(status, undefined, 2)}</pre>
      <NewVersionRow touchpoints={touchpoints} />
      <UpdateNudge touchpoints={touchpoints} />
      {isCovered && <MustUpdate touchpoints={touchpoints} />}
    </Samples>
  );
}

export default {
  id: 'touchpoints',
  title: 'Interruptions and versions',
  Component: TouchpointsPage,
} satisfies CataloguePage;
