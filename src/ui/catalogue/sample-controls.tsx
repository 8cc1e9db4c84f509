/*
 * Renders four groups of live samples for a component catalogue: settings rows, seals, buttons and
 * drawings. Each exported component keeps its own small state with useState, passes it down to the
 * controls as props and takes changes back through their callbacks, so the groups share nothing
 * and can be shown in any order or number. Colours come from the current skin and some of the
 * words from the text lookup; the rest are written in place. Taps that have nothing to change
 * mostly answer with a toast, which shows that the control did report them.
 */
import { useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { cssColor } from '../color/color.ts';
import { ChecklistRow } from '../controls/checklist-row.tsx';
import { GlyphRing } from '../controls/glyph-ring.tsx';
import { GlyphTile } from '../controls/glyph-tile.tsx';
import { HoldToConfirmButton } from '../controls/hold-to-confirm.tsx';
import { IconButton } from '../controls/icon-button.tsx';
import { NineStarBadge } from '../controls/nine-star-badge.tsx';
import { RadioGroup } from '../controls/radio-group.tsx';
import { SealStampTile } from '../controls/seal-stamp-tile.tsx';
import {
  SettingsChoiceRow,
  SettingsNavRow,
  SettingsSection,
  SettingsSwitchRow,
  SkinSwatch,
  StatusCheckRow,
} from '../controls/settings/settings-rows.tsx';
import {
  PressableTile,
  PressTintButton,
  RoundCloseButton,
  TurningChevron,
} from '../controls/small-buttons.tsx';
import {
  paintDashedPlaceholder,
  paintEnvelope,
  paintGlowChevron,
  paintHairArrow,
  paintRuledLines,
} from '../icons/glyph-painters.ts';
import { iconNames } from '../icons/icons.ts';
import { Painted } from '../icons/painted.tsx';
import { paintPaperCardFrame, paintSectionHeading } from '../icons/paper-painters.ts';
import { showToast } from '../sheets/toast.ts';
import { baseSkinKind, skinNamed, skinTypes } from '../skin/skins.ts';
import { useSkin } from '../skin/use-skin.ts';
import { appTextStyle } from '../text/styles.ts';
import { SampleButton, Samples } from './sample.tsx';

/**
 * Two sections with one state each. In the first, the switch row owns the on and off, and the
 * status row below it reads the same value, so turning the switch also shows the status row in
 * both of its looks. In the second, one row is drawn for each entry of skinTypes, and a row and
 * its swatch are marked by the same comparison, so the two can't disagree.
 */
export function RowSamples() {
  const text = useText();
  const [isOn, setOn] = useState(true);
  // Typed as a plain string, so the compiler doesn't check that the first choice is one of
  // skinTypes. A value that isn't in that list simply leaves all rows unmarked until one is
  // tapped.
  const [chosen, setChosen] = useState<string>('ink');
  return (
    <>
      <SettingsSection header={text('askFeedbackTitle')} footer={text('askFeedbackShareNotice')}>
        <SettingsNavRow
          title={text('askFeedbackButton')}
          subtitle={text('askFeedbackShareNotice')}
          value={text('cancelAction')}
          chevron
          onTap={() => showToast('Tapped')}
          onSecondaryAction={() => showToast('Held')}
        />
        <SettingsNavRow title={text('askClosePage')} chevron selected onTap={() => {}} />
        <SettingsSwitchRow title={text('recordsHoldToConfirm')} value={isOn} onChanged={setOn} />
        <SettingsNavRow title={text('recordsHoldUntilFilled')} accentTitle onTap={() => {}} />
        <StatusCheckRow title={text('askFeedbackSent')} value={text('closeAction')} done={isOn} />
      </SettingsSection>
      <SettingsSection header="Choices">
        <RadioGroup label="Choices">
          {skinTypes.map((kind) => (
            <SettingsChoiceRow
              key={kind}
              title={skinNamed(kind).name}
              subtitle={skinNamed(kind).material}
              leading={<SkinSwatch previewSkin={skinNamed(kind)} selected={kind === chosen} />}
              selected={kind === chosen}
              onTap={() => setChosen(kind)}
            />
          ))}
        </RadioGroup>
      </SettingsSection>
    </>
  );
}

/**
 * One flag stamps and lifts both rings and both stamp tiles together, which lets their movements
 * be compared side by side. The glyph tiles don't take the flag and stay as they are; they show
 * how one, two and Latin characters fit at several sizes.
 */
export function SealSamples() {
  const { seal, accent, ink } = useSkin();
  const [isStamped, setStamped] = useState(true);
  // Holds one entry for each label of the checklist below, in the same order. A tap copies the
  // array and flips the entry at its own place: from [true, false], a tap on the second row gives
  // [true, true]. A label added without an entry here would show as unchecked and couldn't be
  // checked, since map visits only the entries that exist.
  const [steps, setSteps] = useState([true, false]);
  return (
    <Samples title="Seals" note="A stamp sounds once, as it touches the paper.">
      <SampleButton onTap={() => setStamped(!isStamped)}>
        {isStamped ? 'Lift' : 'Stamp'}
      </SampleButton>
      <GlyphRing stamped={isStamped} glyph="印" diameter={44} glyphSize={20} />
      <GlyphRing stamped={isStamped} glyph="藏" diameter={28} glyphSize={12} tiltRadians={0.14} />
      <SealStampTile
        text="立春"
        caption="初候"
        size={96}
        color={seal}
        stamped={isStamped}
        animateOnShow
        presses
      />
      <SealStampTile text="雨水" size={56} color={seal} stamped={isStamped} animateOnShow />
      <GlyphTile text="惊蛰" size={56} intensity={0} color={seal} />
      <GlyphTile text="霁川" size={64} color={seal} sealStyle />
      <GlyphTile text="安" size={40} color={seal} sealStyle />
      <GlyphTile text="TS" size={64} color={seal} sealStyle />
      <div style={{ inlineSize: '100%' }}>
        {['Look first', 'Then go on, slowly, one step after the other, until the road ends'].map(
          (label, place) => (
            <ChecklistRow
              key={label}
              label={label}
              textStyle={appTextStyle(ink, { size: 15, height: 1.5 })}
              checked={steps[place] === true}
              emphasisColor={accent}
              ringColor={accent}
              onTap={() => setSteps(steps.map((done, at) => (at === place ? !done : done)))}
            />
          ),
        )}
      </div>
    </Samples>
  );
}

/**
 * The count of confirmations is shown in the note of the group, so a hold that was let go too
 * early can be told from one that went through. It is raised with an updater function, which stays
 * right even if the callback of an earlier render is the one that fires.
 */
export function ButtonSamples() {
  const text = useText();
  const skin = useSkin();
  // Goes back and forth between 0 and 0.5 and never adds up, so the second tap on the gear brings
  // the chevron back to where it began.
  const [turn, setTurn] = useState(0);
  const [confirmed, setConfirmed] = useState(0);
  return (
    <Samples title="Buttons" note={`Confirmed ${confirmed} times.`}>
      <HoldToConfirmButton
        label={text('recordsHoldToConfirm')}
        onConfirmed={() => setConfirmed((count) => count + 1)}
      />
      <RoundCloseButton onTap={() => showToast(text('closeAction'))} />
      <IconButton
        icon="gear"
        label="Turn the chevron"
        onTap={() => setTurn(turn === 0 ? 0.5 : 0)}
      />
      <span style={{ alignSelf: 'center' }}>
        <TurningChevron turn={turn} />
      </span>
      <PressableTile
        label="A tile"
        padding="14px 22px"
        fill={skin.panel}
        border={skin.accentFaint}
        pressedBorder={skin.accent}
        onTap={() => showToast('Tile')}
      >
        {(isPressed) => (isPressed ? 'Pressed' : 'A tile')}
      </PressableTile>
      <PressTintButton onTap={() => showToast('Tinted')}>Takes on a tint</PressTintButton>
    </Samples>
  );
}

/**
 * Shows the icons by name, the nine badges and the painters that draw by hand. The icon buttons
 * come straight from iconNames, so an icon added there appears here without a change, and its
 * toast tells the name to use in code.
 */
export function DrawingSamples() {
  const skin = useSkin();
  // The skin keeps colours as packed numbers, while these painters are handed CSS strings, so the
  // ink is turned into one once for all the closures below.
  const ink = cssColor(skin.ink);
  // The card is mounted only while this is true, so putting it away and asking for it again mounts
  // it anew.
  const [open, setOpen] = useState(false);
  return (
    <Samples title="Drawings">
      {iconNames.map((name) => (
        <IconButton key={name} icon={name} label={name} onTap={() => showToast(name)} />
      ))}
      {[1, 2, 3, 4, 5, 6, 7, 8, 9].map((star) => (
        <NineStarBadge key={star} star={star} size={44} kind={baseSkinKind(skin)} />
      ))}
      <Painted width={72} height={72} paint={(pen, size) => paintEnvelope(pen, size, ink)} />
      <Painted
        width={96}
        height={96}
        paint={(pen, size) => paintDashedPlaceholder(pen, size, ink)}
      />
      <Painted width={60} height={20} paint={paintHairArrow} />
      <Painted
        width={28}
        height={28}
        paint={(pen, size) => paintGlowChevron(pen, size, { ink, glow: cssColor(skin.accent) })}
      />
      <SampleButton onTap={() => setOpen(!open)}>
        {open ? 'Put the card away' : 'Card'}
      </SampleButton>
      {open && (
        <Painted
          width={334}
          height={460}
          label="A card"
          paint={(pen, size) => {
            paintPaperCardFrame(pen, size);
            // Moves the origin, so that what follows is drawn from its own corner. With 32 at the
            // left and a width of 270, the 334 wide card keeps 32 at the right as well; a change
            // to one of these numbers needs the others changed with it.
            pen.translate(32, 90);
            paintSectionHeading(
              pen,
              { width: 270, height: 18 },
              { text: '三事', language: 'zhHans' },
            );
            // Adds to the move above instead of replacing it: the ruled lines start at 32, 130 on
            // the card and, being 220 high, end at 350 of its 460.
            pen.translate(0, 40);
            paintRuledLines(
              pen,
              { width: 270, height: 220 },
              { color: 'rgb(46 43 38 / 0.12)', spacing: 24 },
            );
          }}
        />
      )}
    </Samples>
  );
}
