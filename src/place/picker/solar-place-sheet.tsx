/*
 * Shows a sheet that leads the user, step by step, to the place by which solar time is reckoned. A
 * flow object holds the state and publishes the current step and place name; the chooser draws the
 * cells for that step, and their buttons call back into the flow. A city can also be chosen in the
 * place picker, whose result goes to the same flow. Changes are reported through a callback, not
 * through the way the sheet is closed, and the caller learns of them once it is gone.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { roundHalfAwayFromZero } from '#base/numbers.ts';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { directionOf } from '#l10n/locales.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { useAppLanguage, useText } from '#l10n/use-text.tsx';
import type { CastingRequest } from '#signs/engine/casting-request.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { easeOut } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { showPanelSheet } from '#ui/sheets/sheet-surface.tsx';
import { useListenable, useValue } from '#ui/use-value.ts';
import { canAskForLocation } from '../location/location-permission.ts';
import type { LocationService } from '../location/location-service.ts';
import type { ClockBasis } from '../location/solar-observer.ts';
import { SolarPlaceFlow } from '../location/solar-place-flow.ts';
import {
  ChooserBodyText,
  ChooserCaption,
  ChooserHeading,
  ChooserPrimaryButton,
  ChooserStepBadge,
} from './chooser-parts.tsx';
import { showPlacePicker } from './place-picker.tsx';
import styles from './solar-place-sheet.module.css';

export interface SolarPlaceSheetOptions {
  readonly service: LocationService;
  readonly basis: ClockBasis;
  /** The request of the reading that the question comes from. */
  readonly reading: CastingRequest;
}

interface ChooserProps extends SolarPlaceSheetOptions {
  /**
   * Handed to the flow, which calls it; the cells never do so themselves.
   */
  readonly onChanged: () => void;
}

function SolarPlaceChooser({ service, basis, reading, onChanged }: ChooserProps) {
  const text = useText();
  // Made once for each opened sheet, since a new flow on every render would lose the step. The
  // language, basis and callback are those of the first render; later props don't reach it.
  const [flow] = useState(() => {
    const languageTag = placeNameLanguageCode(text.localeName);
    return new SolarPlaceFlow({ service, basis, languageTag, onChanged });
  });
  const { step, placeName } = useValue(flow.view);
  // The step is the identity: only a change of step glides, not a change of text within one.
  const box = useGlidingHeight(step);
  // AskCells reads the permission from the service while it renders, and that is not part of the
  // flow's view. Without this, a permission changed elsewhere could leave old words on the button.
  useListenable(service);
  // Runs after the first render, and whatever function open returns serves as the effect's
  // cleanup.
  useEffect(() => flow.open(), [flow]);

  // Functions, so that only the present step's cells are made. A step without an entry, such as
  // 'locating', 'off', 'denied' or 'nofix', goes to AskCells.
  const cells = {
    done: () => <DoneCells placeName={placeName} />,
    info: () => <InfoCells flow={flow} service={service} basis={basis} reading={reading} />,
    known: () => <KnownCells flow={flow} service={service} placeName={placeName} />,
  };
  return (
    <div ref={box} className={styles.box}>
      <div data-testid={`solar-place-${step}`}>
        {step in cells ? (
          cells[step as keyof typeof cells]()
        ) : (
          <AskCells flow={flow} service={service} step={step} />
        )}
      </div>
    </div>
  );
}

function Title({ children }: { readonly children: ReactNode }) {
  const type = useType();
  return (
    <h2 className={styles.title} style={type.display(20, { height: 1.3 })}>
      {children}
    </h2>
  );
}

/**
 * Closes without a result, as there is none to hand over: the flow has already been told of any
 * choice.
 */
function DoneButton() {
  const text = useText();
  const layer = useLayer();
  return <ChooserPrimaryButton isQuiet label={text('pickerDone')} onTap={() => layer?.dismiss()} />;
}

interface FlowProps {
  readonly flow: SolarPlaceFlow;
  readonly service: LocationService;
}

/** The other way, below every step: a city instead. */
function ChooseCity({ flow, service, label }: FlowProps & { readonly label: FixedMessageKey }) {
  const text = useText();
  const type = useType();
  // Opens the picker as a further sheet, limited to a city or the device's place, so no freely
  // typed text can reach the flow. Closing it without a choice leaves the step as it was.
  const choose = async () => {
    const result = await showPlacePicker({ service, cityOnly: true });
    if (result) await flow.takePick(result);
  };
  return (
    <>
      <Pressable
        className={styles.secondary}
        style={type.plain(14.5)}
        testId="solar-place-secondary"
        onTap={choose}
      >
        {text(label)}
      </Pressable>
      <ChooserCaption>{text('solarAppliesExistingStay')}</ChooserCaption>
    </>
  );
}

/**
 * One layout for all the steps before a place is known: the step only changes the remark, the
 * button's label and what a tap does.
 */
function AskCells({ flow, service, step }: FlowProps & { readonly step: string }) {
  const text = useText();
  // What was only waved away is asked again; what is blocked can only be looked at again.
  const isBlocked = step === 'denied' && !canAskForLocation(service.permissionStatus);
  // Steps that are not listed, 'nofix' among them, fall back to 'useCurrentLocation'.
  const labels: Partial<Record<string, FixedMessageKey>> = {
    locating: 'locatingProgress',
    off: 'tryAgainButton',
    denied: isBlocked ? 'tryAgainButton' : 'useCurrentLocation',
  };
  // After 'nofix' a tap goes straight to locating again. From any other step it goes through
  // askPermission, even where the permission is blocked.
  return (
    <>
      <Title>{text('solarSetLocalDoubleHour')}</Title>
      <ChooserHeading>{text('solarExplainer')}</ChooserHeading>
      {step === 'nofix' && (
        <ChooserBodyText tone="accent">{text('locationNotFound')}</ChooserBodyText>
      )}
      {step === 'off' && (
        <ChooserBodyText tone="warning">{text('locationServicesOff')}</ChooserBodyText>
      )}
      {isBlocked && <ChooserBodyText tone="warning">{text('locationBlocked')}</ChooserBodyText>}
      <ChooserPrimaryButton
        label={text(labels[step] ?? 'useCurrentLocation')}
        isBusy={step === 'locating'}
        onTap={() => (step === 'nofix' ? flow.locateWithDevice() : flow.askPermission())}
      />
      <ChooseCity flow={flow} service={service} label="chooseCity" />
    </>
  );
}

interface KnownCellsProps extends FlowProps {
  readonly placeName: string | undefined;
}

/**
 * Offers a place that the flow already has, so a tap takes it without asking the device here.
 */
function KnownCells({ flow, service, placeName }: KnownCellsProps) {
  const text = useText();
  // Heading and label are chosen together, so both name the place or neither does. A missing or
  // empty name gives the general words.
  const [heading, label] = placeName
    ? [text('solarYouAreIn', { city: placeName }), text('solarUseCity', { city: placeName })]
    : [text('solarExplainer'), text('solarUseLocation')];
  return (
    <>
      <Title>{text('solarSetLocalDoubleHour')}</Title>
      <ChooserHeading>{heading}</ChooserHeading>
      <ChooserPrimaryButton label={label} onTap={() => flow.takeKnownPlace()} />
      <ChooseCity flow={flow} service={service} label="changeCity" />
    </>
  );
}

/**
 * Says how far solar time was from the clock for this reading. A reading without a difference
 * counts as 0 and gets the "within a minute" text.
 */
function solarDifference(text: Text, { solarDeltaSeconds = 0 }: CastingRequest): string {
  // The sign is removed before rounding, so both directions round alike: 90 and -90 seconds are
  // 1.5 minutes and become 2, one ahead and one behind. 29 seconds round to 0 and end in the next
  // line.
  const minutes = roundHalfAwayFromZero(Math.abs(solarDeltaSeconds) / 60);
  if (minutes === 0) return text('solarCardWithinMinute');
  const offset = text('minutesShort', { minutes });
  return text(solarDeltaSeconds > 0 ? 'solarCardAhead' : 'solarCardBehind', { offset });
}

interface InfoCellsProps extends FlowProps {
  readonly basis: ClockBasis;
  readonly reading: CastingRequest;
}

/**
 * Place and source come from the clock basis, but the difference comes from the reading that
 * raised the question, so the figure is that reading's own and not one for the present moment.
 */
function InfoCells({ flow, service, basis, reading }: InfoCellsProps) {
  const text = useText();
  const { placeLabel: city, source } = basis;
  return (
    <>
      <Title>{city ? text('solarCardCityTime', { city }) : text('apparentSolarTimeLabel')}</Title>
      <ChooserHeading>{solarDifference(text, reading)}</ChooserHeading>
      <ChooserBodyText tone="warning">
        {text(source === 'city' ? 'solarCityChosen' : 'solarCityFromLocation')}
      </ChooserBodyText>
      <DoneButton />
      <ChooseCity flow={flow} service={service} label="changeCity" />
    </>
  );
}

/** Where the choice can be changed later: "Me › Settings › Calendar". */
function settingsPath(text: Text): string {
  const names = [text('meTab'), text('settingsTitle'), text('calendarTitle')];
  return names.join(directionOf(text.localeName) === 'rtl' ? ' ‹ ' : ' › ');
}

/**
 * Without a name the title falls back to general words, and the line that would repeat the name is
 * left out.
 */
function DoneCells({ placeName }: { readonly placeName: string | undefined }) {
  const text = useText();
  const isEnglish = useAppLanguage() === 'en';
  return (
    <>
      <div className={styles.done}>
        <ChooserStepBadge isDone={isEnglish} />
        <Title>{placeName ? text('solarSetTo', { city: placeName }) : text('bySolarTime')}</Title>
      </div>
      {placeName && (
        <ChooserHeading>{text('solarFromNextCard', { city: placeName })}</ChooserHeading>
      )}
      <DoneButton />
      <ChooserCaption>{text('solarChangeIn', { screen: settingsPath(text) })}</ChooserCaption>
    </>
  );
}

/** Lets a box glide to its new height when its content is swapped. */
function useGlidingHeight(identity: unknown) {
  const box = useRef<HTMLDivElement>(null);
  // The step and height of the previous render. A ref, since writing it must not cause another
  // render.
  const before = useRef<{ identity: unknown; height: number }>(undefined);
  // Has no dependency list on purpose of the measuring: it must run after every render, so that
  // the height kept is the last one before a swap. As a layout effect it starts the glide before
  // the browser paints the new height.
  useLayoutEffect(() => {
    const element = box.current!;
    const height = element.offsetHeight;
    const last = before.current;
    // Stored before the early return below, so that renders which don't glide still refresh the
    // height.
    before.current = { identity, height };
    // No glide on the first render, within the same step, or between equal heights. A step 300
    // high followed by one of 220 glides from 300 to 220.
    if (!last || last.identity === identity || last.height === height) return;
    // The animation only covers the change: once it ends, the box is as high as its content again,
    // with no fixed height left behind.
    element.animate([{ height: `${last.height}px` }, { height: `${height}px` }], {
      duration: prefersReducedMotion() ? 0 : 160,
      easing: easeOut.css,
    });
  });
  return box;
}

/**
 * Explains solar time and lets the user say for which place it counts. True when something was
 * changed, however the sheet was closed.
 */
export async function showSolarPlaceSheet(options: SolarPlaceSheetOptions): Promise<boolean> {
  // Lives outside the component, so it outlasts the sheet and can still be read after the sheet is
  // gone.
  let hasChanged = false;
  const note = () => {
    hasChanged = true;
  };
  await showPanelSheet(<SolarPlaceChooser {...options} onChanged={note} />, {
    screen: 'solarPlace',
  });
  // Read only after the sheet's promise has settled, so changes made up to then count.
  return hasChanged;
}
