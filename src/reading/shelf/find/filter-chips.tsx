/*
 * Renders the row of chips that sets the kind and method of the shelf's filter. The row holds no
 * filter state: it gets the chosen values from its parent and reports changes as partial filters.
 * Toggle chips report a fixed change, while the method and scene chips share one generic chip that
 * opens a ChoiceMenu and passes the picked value on. Only whether such a menu is open is kept
 * here, in the chip that it belongs to.
 */
import { useRef, useState } from 'react';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { CastMethod } from '#signs/engine/casting-request.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ChoiceMenu, type MenuChoice } from './choice-menu.tsx';
import styles from './filter-chips.module.css';
import {
  type FilterChoices,
  type FilterKind,
  filterScenes,
  type ShelfFilter,
  sceneOfKind,
} from './shelf-filter.ts';

/**
 * The typed words are left out, so tapping a chip cannot alter the search query.
 */
type ChosenFilter = Pick<ShelfFilter, 'kind' | 'method'>;

interface ShelfFilterChipsProps extends FilterChoices {
  readonly chosen: ChosenFilter;
  /**
   * Carries just the fields that change. A key that is present with the value undefined clears
   * that field, while an absent key leaves it alone: { kind: 'work' } keeps the method, { method:
   * undefined } removes it.
   */
  readonly onChoose: (chosen: Partial<ChosenFilter>) => void;
}

/** Narrows the shelf down to signs of one sort. */
export function ShelfFilterChips(props: ShelfFilterChipsProps) {
  const { chosen, hasQuestion, hasNatal, methods, onChoose } = props;
  const { kind, method } = chosen;
  const text = useText();
  const kindChip = (own: FilterKind, label: FixedMessageKey) => (
    <ToggleChip
      id={own}
      label={text(label)}
      selected={kind === own}
      onTap={() => onChoose({ kind: own })}
    />
  );
  // A chip that is chosen stays visible even when the shelf no longer offers its choice, so the
  // reader can see what narrows the shelf. A method chip for one method alone would tell nothing
  // apart: methods of ['coins'] with none chosen shows no chip, but with 'coins' chosen it does.
  // The chip for all is selected only while there is no method either, because tapping it clears
  // both.
  return (
    <fieldset className={styles.chips} aria-label={text('shelfFilterLabel')}>
      <ToggleChip
        id="all"
        label={text('allChoiceLabel')}
        selected={kind === 'all' && !method}
        onTap={() => onChoose({ kind: 'all', method: undefined })}
      />
      {kindChip('favorites', 'shelfFilterKept')}
      {(methods.length > 1 || method) && (
        <MethodChip method={method} methods={methods} onChoose={onChoose} />
      )}
      <SceneChip kind={kind} onChoose={onChoose} />
      {(hasQuestion || kind === 'question') && kindChip('question', 'shelfFilterAsked')}
      {(hasNatal || kind === 'natal') && kindChip('natal', 'shelfFilterNatal')}
    </fieldset>
  );
}

interface ToggleChipProps {
  readonly id: string;
  readonly label: string;
  readonly selected: boolean;
  readonly onTap: () => void;
}

/**
 * A tap on a selected chip does nothing, so a kind is left by choosing another chip and not by
 * tapping it off.
 */
function ToggleChip({ id, label, selected, onTap }: ToggleChipProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.chip}
      style={type.plain(13, { em: 1 / 13, weight: selected ? 700 : 400 })}
      aria-pressed={selected}
      testId={`shelf-chip-${id}`}
      onTap={() => !selected && onTap()}
    >
      {label}
    </Pressable>
  );
}

interface ChoiceChipProps<Value> {
  readonly id: string;
  /** While nothing is chosen. */
  readonly placeholder: string;
  /**
   * Undefined means that nothing is chosen: the chip then shows the placeholder in normal weight
   * and has no data-chosen attribute.
   */
  readonly chosenLabel: string | undefined;
  /**
   * Replaces the visible words for screen readers. Without it the placeholder is read out.
   */
  readonly spoken: string | undefined;
  readonly choices: readonly MenuChoice<Value>[];
  readonly current: Value;
  readonly onChoose: (value: Value) => void;
}

function ChoiceChip<Value>(props: ChoiceChipProps<Value>) {
  const { id, placeholder, chosenLabel, spoken, choices, current, onChoose } = props;
  const type = useType();
  // The menu is mounted only after a tap on this button, so the ref is already filled when it is
  // handed over as the anchor.
  const chip = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  const selected = chosenLabel !== undefined;
  return (
    <>
      <Pressable
        ref={chip}
        className={styles.chip}
        style={type.plain(13, { em: 1 / 13, weight: selected ? 700 : 400 })}
        aria-label={spoken ?? placeholder}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        data-chosen={selected || undefined}
        testId={`shelf-chip-${id}`}
        onTap={() => setOpen(true)}
      >
        {chosenLabel ?? placeholder}
        <svg className={styles.caret} viewBox="0 0 7 5" aria-hidden="true">
          <path d="M0 0h7L3.5 5z" fill="currentColor" />
        </svg>
      </Pressable>
      {isOpen && (
        <ChoiceMenu
          anchor={chip.current!}
          label={placeholder}
          choices={choices}
          current={current}
          onChoose={onChoose}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  );
}

interface MethodChipProps extends Pick<FilterChoices, 'methods'> {
  readonly method: CastMethod | undefined;
  readonly onChoose: ShelfFilterChipsProps['onChoose'];
}

function MethodChip({ method, methods, onChoose }: MethodChipProps) {
  const text = useText();
  // Undefined stands for all methods and comes first. The chosen method is appended if the shelf
  // lacks it, so the menu has an item to check and focus: methods ['coins'] with 'text' chosen
  // gives [undefined, 'coins', 'text'].
  const offered = [undefined, ...methods, ...(method && !methods.includes(method) ? [method] : [])];
  // Stays undefined without a method, which makes the shared chip fall back to its placeholder.
  const label = method && castMethodLabel(text, method);
  return (
    <ChoiceChip
      id="method"
      placeholder={text('shelfFilterMethod')}
      chosenLabel={label}
      spoken={label && text('shelfFilterMethodLabel', { method: label })}
      choices={offered.map((value) => ({
        value,
        label: value ? castMethodLabel(text, value) : text('shelfFilterAllMethods'),
        testId: `shelf-method-item-${value ?? 'all'}`,
      }))}
      current={method}
      onChoose={(value) => onChoose({ method: value })}
    />
  );
}

interface SceneChipProps {
  readonly kind: FilterKind;
  readonly onChoose: ShelfFilterChipsProps['onChoose'];
}

/**
 * A scene is stored in the same field as the other kinds, so picking one replaces favorites,
 * question or natal and cannot be combined with them. Picking no scene writes 'all'.
 */
function SceneChip({ kind, onChoose }: SceneChipProps) {
  const text = useText();
  // Kinds that are not scenes give undefined here: with 'natal' the chip shows its placeholder and
  // the menu checks the item for all scenes.
  const scene = sceneOfKind(kind);
  const label = scene && sceneLabel(text, scene);
  return (
    <ChoiceChip
      id="scene"
      placeholder={text('sceneFieldLabel')}
      chosenLabel={label}
      spoken={label && text('shelfFilterSceneLabel', { scene: label })}
      choices={[undefined, ...filterScenes].map((value) => ({
        value,
        label: value ? sceneLabel(text, value) : text('shelfFilterAllScenes'),
        testId: `shelf-scene-item-${value ?? 'all'}`,
      }))}
      current={scene}
      onChoose={(value) => onChoose({ kind: value ?? 'all' })}
    />
  );
}
