/*
 * Lets the user choose an object and a direction, each of which stands for a trigram. The same two
 * choices appear in three layouts that follow the page step: chips at 0, rows with direction
 * candidates at 1, and tile grids at 2. The chips and rows open picker sheets, while the tiles
 * choose at once. Objects are written to the cast input, whereas directions go through the heading
 * part of the home state, which is told whether the choice was an observed one or one made by
 * hand.
 */
import type { ReactNode } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { observedDirectionCaption } from '#place/compass/trigram-heading.ts';
import { trigramByNumber, trigrams } from '#signs/tables/trigrams.ts';
import {
  directionLabel,
  observedThings,
  shortTrigramDirection,
  trigramLabel,
} from '#signs/words/trigram-texts.ts';
import { FittedFrame } from '#ui/controls/fitted-frame.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { StaggeredReveal } from '#ui/motion/staggered-reveal.tsx';
import { useHome, useHomeView } from '../panel/home-context.ts';
import { usePageStep } from '../panel/page-step.ts';
import { directionTrigramOf } from '../state/cast-input.ts';
import { showInputPickerSheet } from './input-picker.tsx';
import styles from './observed-input.module.css';
import { SectionLabel, SettingsRow } from './rows.tsx';
import { PillTile, TileGrid } from './tiles.tsx';

/**
 * A sorted copy, so the shared table keeps its order; the object tiles rely on that order to turn
 * an index into a trigram number.
 */
const directionsByBearing = trigrams.toSorted((a, b) => a.bearing - b.bearing);

/** What caught the eye, and where it was seen. */
export function ObservedInput() {
  const home = useHome();
  const { castInput } = useHomeView();
  const text = useText();
  const type = useType();
  const step = usePageStep();
  // In this component 0 means that nothing is chosen, for the object as for the direction, hence
  // the checks for greater than 0 before a trigram is looked up.
  const { observed, objectNumber } = castInput;
  const direction = directionTrigramOf(castInput);
  // Once a direction was picked by hand, no candidates are offered, which also clears the marks
  // below the compass.
  const offered = observed.input.isPickedByHand ? [] : observed.candidates;
  // Near the border of two directions they come and go with every second.
  const isListening = !observed.input.isPickedByHand && observed.state?.kind === 'ok';
  // One caption for two places: the subtitle of the direction row and the note of the large
  // direction section.
  const caption = observedDirectionCaption(observed, text);

  const objectTitle = text('observationObject');
  const directionTitle = text('compassDirection');
  // The text is built once and shared by the chip, the row and the line of things under the tiles,
  // so the three layouts can't disagree.
  const objectText =
    objectNumber > 0 ? trigramLabel(text, trigramByNumber(objectNumber)) : text('notChosenLabel');
  const directionText =
    direction > 0 ? directionLabel(text, trigramByNumber(direction)) : text('notChosenLabel');

  const pickObject = (number: number) => home.inputs.update({ objectNumber: number });
  // A tap on a candidate confirms what was observed, and a tap on another direction overrides it
  // by hand. With 3 and 4 offered, a tap on 4 goes the first way and a tap on 7 the second.
  const pickDirection = (number: number) => {
    if (offered.includes(number)) home.heading.pickObservedDirection(number);
    else home.heading.pickDirectionByHand(number);
  };
  // Waits for the sheet and stores the number only if one came back; undefined leaves the earlier
  // object in place.
  const openObjects = async () => {
    const number = await showInputPickerSheet<number>({
      title: objectTitle,
      current: objectNumber,
      options: trigrams.map((trigram) => ({
        value: trigram.number,
        label: trigramLabel(text, trigram),
        detail: observedThings(text, trigram),
      })),
    });
    if (number !== undefined) pickObject(number);
  };
  // Unlike the compass, the sheet counts as a choice by hand even if the direction is among the
  // candidates.
  const openDirections = async () => {
    const number = await showInputPickerSheet<number>({
      title: directionTitle,
      current: direction,
      options: trigrams.map((trigram) => ({
        value: trigram.number,
        label: directionLabel(text, trigram),
      })),
    });
    if (number !== undefined) home.heading.pickDirectionByHand(number);
  };

  // The candidate pills appear only when exactly two are offered, but their container stays as
  // long as the observation is good, so it doesn't come and go with them. Tile indexes start at 0
  // and trigram numbers at 1, so object 3 selects index 2, and object 0 gives -1, which selects no
  // tile. The compass keys and the row of marks go through the same sorted list, which puts each
  // mark in the same place in the order as its direction.
  return (
    <div className={styles.observed}>
      <StaggeredReveal progress={step} enter={0} leave={0}>
        <div className={styles.chips} data-testid="observed-small">
          <ObservedChip
            label={objectTitle}
            value={objectText}
            chosen={objectNumber > 0}
            onTap={openObjects}
          />
          <ObservedChip
            label={directionTitle}
            value={directionText}
            chosen={direction > 0}
            onTap={openDirections}
          />
        </div>
      </StaggeredReveal>
      <StaggeredReveal progress={step} enter={1} leave={1} slidePixels={12}>
        <div data-testid="observed-mid">
          <SettingsRow title={objectTitle} value={objectText} chevron onTap={openObjects} />
          <SettingsRow
            title={directionTitle}
            value={directionText}
            subtitle={caption}
            chevron
            onTap={openDirections}
          />
          {isListening && (
            <div className={styles.candidates}>
              {(offered.length === 2 ? offered : []).map((number) => (
                <PillTile
                  key={number}
                  label={directionLabel(text, trigramByNumber(number))}
                  selected={number === direction}
                  height={40}
                  radius={8}
                  testId={`observed-candidate-${number}`}
                  onTap={() => home.heading.pickObservedDirection(number)}
                >
                  <span style={type.plain(13, { em: 0.08 })}>
                    {directionLabel(text, trigramByNumber(number))}
                  </span>
                </PillTile>
              ))}
            </div>
          )}
        </div>
      </StaggeredReveal>
      <LargeSection testId="observed-large-object">
        <SectionLabel title={text('observedObjectUpperTrigram')} />
        <TileGrid
          labels={trigrams.map((trigram) => trigramLabel(text, trigram))}
          selectedIndex={objectNumber - 1}
          tileHeight={60}
          cornerRadius={10}
          onSelect={(index) => pickObject(index + 1)}
          testIdOf={(index) => `observed-trigram-${index + 1}`}
          tileOf={(index) => (
            <span className={styles.tile}>
              <span className={styles.symbol} style={type.serif(20, { height: 1.1 })}>
                {trigrams[index]!.symbol}
              </span>
              <FittedText
                className={styles.tileLabel}
                style={type.plain(13.5, { height: 1.2, em: 0.14 })}
              >
                {trigramLabel(text, trigrams[index]!)}
              </FittedText>
            </span>
          )}
        />
        <p className={styles.things} style={type.plain(11.5, { height: 16 / 11.5, em: 0.08 })}>
          {objectNumber > 0 && (
            <>
              <span className={styles.thingsName}>{objectText}</span>
              {observedThings(text, trigramByNumber(objectNumber))}
            </>
          )}
        </p>
      </LargeSection>
      <div className={styles.gap} />
      <LargeSection testId="observed-large-direction">
        <SectionLabel title={text('observedDirectionLowerTrigram')} note={caption} />
        <div className={styles.compass}>
          <FittedFrame>
            {directionsByBearing.map((trigram) => (
              <Pressable
                key={trigram.number}
                className={styles.direction}
                aria-label={directionLabel(text, trigram)}
                aria-pressed={trigram.number === direction}
                testId={`observed-dir-${trigram.number}`}
                onTap={() => pickDirection(trigram.number)}
              >
                <FittedText style={type.plain(12.5, { height: 1, em: 0.02 })}>
                  {shortTrigramDirection(text, trigram)}
                </FittedText>
                <span style={type.plain(10.5, { height: 1.2 })}>{trigram.name}</span>
              </Pressable>
            ))}
          </FittedFrame>
        </div>
        <div className={styles.marks} style={type.plain(10, { height: 1.4 })} aria-hidden>
          {directionsByBearing.map(({ number }) => (
            <span key={number}>{offered.includes(number) && '◆'}</span>
          ))}
        </div>
      </LargeSection>
    </div>
  );
}

/**
 * The test id is required because the two large sections have nothing else here that tells them
 * apart.
 */
interface LargeSectionProps {
  readonly testId: string;
  readonly children: ReactNode;
}

/**
 * Reads the page step itself, so the two sections enter and leave together at step 2 without the
 * parent passing anything.
 */
function LargeSection({ testId, children }: LargeSectionProps) {
  return (
    <StaggeredReveal progress={usePageStep()} enter={2} leave={2}>
      <div className={styles.section} data-testid={testId}>
        {children}
      </div>
    </StaggeredReveal>
  );
}

/**
 * The chosen flag is passed separately because the value is never blank: without a choice it holds
 * the "not chosen" text, which can't be told from a real one by looking at the string.
 */
interface ObservedChipProps {
  readonly label: string;
  readonly value: string;
  readonly chosen: boolean;
  readonly onTap: () => void;
}

/**
 * The tile gets label and value as one translated text, while the visible content splits them so
 * that the value can be styled alone. An unchosen value drops the data attribute altogether, since
 * React would write false out as "false".
 */
function ObservedChip({ label, value, chosen, onTap }: ObservedChipProps) {
  const text = useText();
  const type = useType();
  return (
    <PillTile
      label={text('labelValuePair', { label, value })}
      height={40}
      radius={20}
      onTap={onTap}
    >
      <span className={styles.chipText} style={type.plain(13, { height: 1.2, em: 0.08 })}>
        {label} ·{' '}
        <span className={styles.chipValue} data-chosen={chosen || undefined}>
          {value}
        </span>
      </span>
    </PillTile>
  );
}
