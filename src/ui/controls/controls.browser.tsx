/*
 * Tries the controls in a real browser, since what is checked here depends on layout, hit testing,
 * focus and real key presses. Content is mounted with the English texts, mostly through `show`,
 * and unmounted when the test ends. Tests then act through locators or events they send
 * themselves, and compare spies, lists of taps or measured boxes. Waiting times are tied to the
 * controls' own durations, so a longer hold or stamp there needs longer pauses here.
 */
import { type ReactNode, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pause } from '#base/pause.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { browserWindow } from '#platform/window.ts';
import { WindowScope, windowDataFrom } from '../layout/window-data.tsx';
import { sharedSound } from '../sound/sound-service.ts';
import { ChoiceRow } from './choice-row.tsx';
import { FittedFrame } from './fitted-frame.tsx';
import { FittedText } from './fitted-text.tsx';
import { GlyphRing, StampHold } from './glyph-ring.tsx';
import { HoldToConfirmButton } from './hold-to-confirm.tsx';
import { Pressable } from './pressable.tsx';
import { SettingsSwitchRow } from './settings/settings-rows.tsx';
import { UnderlineTabs } from './underline-tabs.tsx';
import { Wheel } from './wheel.tsx';

/**
 * Returns before React has necessarily drawn anything, so a test that reads elements directly
 * first waits with `expect.element`. Must be called while a test runs, as the unmounting is tied
 * to that test's end.
 */
async function show(content: ReactNode): Promise<void> {
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(<TextProvider text={text}>{content}</TextProvider>);
  onTestFinished(() => root.unmount());
}

// The button is 20 wide, so its edge lies 10 from the middle. Points 23 away, 13 beyond the edge,
// must still hit it on all four sides, and a point 26 to the left must not.
test('a small button is touched around its edges, too', async () => {
  const onTap = vi.fn();
  await show(
    <div style={{ padding: 60 }}>
      <Pressable onTap={onTap} style={{ width: 20, height: 20 }} aria-label="Small" />
    </div>,
  );
  await expect.element(page.getByRole('button')).toBeVisible();
  const { left, top } = page.getByRole('button').element().getBoundingClientRect();
  // Coordinates count from the middle of the button, hence the added 10.
  const hit = (x: number, y: number) => document.elementFromPoint(left + 10 + x, top + 10 + y);
  expect([hit(-23, 0), hit(23, 0), hit(0, -23), hit(0, 23)]).toEqual(
    Array(4).fill(page.getByRole('button').element()),
  );
  expect(hit(-26, 0)).not.toBe(page.getByRole('button').element());
});

// The upper button is 28 high: a click at 26 is still on it, one at 30 is 2 below its edge and on
// the lower one. Widened touch areas overlap here, and must give way to what is visibly there.
test('a touch belongs to what is drawn under it, however near another button is', async () => {
  const taps: string[] = [];
  await show(
    ['upper', 'lower'].map((name) => (
      <Pressable key={name} onTap={() => taps.push(name)} style={{ width: 80, height: 28 }}>
        {name}
      </Pressable>
    )),
  );
  const upper = page.getByText('upper');
  // `force` skips the check that the aimed element is the one hit, which is the very thing in
  // question for the second click.
  await upper.click({ position: { x: 40, y: 26 }, force: true });
  await upper.click({ position: { x: 40, y: 30 }, force: true });
  expect(taps).toEqual(['upper', 'lower']);
});

// The barrier fills the window and the sheet lies over it from 100 down. A click 10 above the box
// lands on the sheet's padding, where the box's widened area has to take it before the barrier
// can.
test('a touch beside a small button never reaches what lies below its sheet', async () => {
  const taps: string[] = [];
  const around = { position: 'fixed', inset: 0 } as const;
  await show(
    <>
      <Pressable aria-label="barrier" style={around} onTap={() => taps.push('barrier')} />
      <div style={{ ...around, top: 100, padding: 60 }}>
        <Pressable onTap={() => taps.push('box')} style={{ width: 18, height: 18 }}>
          x
        </Pressable>
      </div>
    </>,
  );
  await page.getByText('x').click({ position: { x: 9, y: -10 }, force: true });
  expect(taps).toEqual(['box']);
});

// Both buttons share the `tapped` spy, so a tap that got through the disabled one would show up as
// a third call.
test('a held button answers once, and a disabled one never', async () => {
  const [tapped, held] = [vi.fn(), vi.fn()];
  await show(
    <div style={{ display: 'grid', gap: 30, padding: 30 }}>
      <Pressable onTap={tapped} onLongPress={held}>
        Hold me
      </Pressable>
      <Pressable enabled={false} onTap={tapped}>
        Off
      </Pressable>
    </div>,
  );
  const button = page.getByText('Hold me');
  // Held long enough for a long press, whose release must not count as a tap as well.
  await button.click({ delay: 700 });
  expect([held.mock.calls.length, tapped.mock.calls.length]).toEqual([1, 0]);
  await button.click();
  // Enter goes to the button that the click before it has focused.
  await userEvent.keyboard('{Enter}');
  await page.getByText('Off').click({ force: true });
  expect([held.mock.calls.length, tapped.mock.calls.length]).toEqual([1, 2]);
});

// One spy for each way of confirming, so the counts read as finger, key, reader, and a
// confirmation by the wrong button shows.
test('only a full bar confirms, by finger or key; a screen reader confirms at once', async () => {
  const confirmed = [vi.fn(), vi.fn(), vi.fn()];
  await show(
    ['Finger', 'Key', 'Reader'].map((label, place) => (
      <HoldToConfirmButton key={label} label={label} onConfirmed={confirmed[place]!} />
    )),
  );
  const counts = () => confirmed.map((spy) => spy.mock.calls.length);
  await expect.element(page.getByText('Finger')).toBeVisible();
  // On a busy page, press and release come in one frame.
  const finger = page.getByText('Finger').element().closest('button')!;
  finger.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, isPrimary: true }));
  finger.dispatchEvent(new PointerEvent('pointerup', { bubbles: true, isPrimary: true }));
  // Longer than the 1500 ms the bar takes: had the quick release been missed, the bar would be
  // full by now.
  await pause(1700);
  expect(counts()).toEqual([0, 0, 0]);
  await page.getByText('Finger').click({ delay: 300 });
  expect(counts()).toEqual([0, 0, 0]);
  // A mouse that slips off and comes back clicks all the same.
  finger.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, isPrimary: true }));
  finger.dispatchEvent(new PointerEvent('pointerout', { bubbles: true, isPrimary: true }));
  // A `detail` of 1 marks a click that belongs to a pointer, which must not confirm by itself.
  finger.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }));
  expect(counts()).toEqual([0, 0, 0]);
  // A finger that slides off still speaks to the button.
  const { bottom } = finger.getBoundingClientRect();
  finger.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, isPrimary: true }));
  // The event is still sent to the button, but its position is 300 below it. That has to cancel
  // the hold, even though the finger stays down for longer than the bar needs.
  finger.dispatchEvent(new PointerEvent('pointermove', { bubbles: true, clientY: bottom + 300 }));
  await pause(1700);
  finger.dispatchEvent(new PointerEvent('pointerup', { bubbles: true, isPrimary: true }));
  expect(counts()).toEqual([0, 0, 0]);
  await page.getByText('Finger').click({ delay: 1900 });
  expect(counts()).toEqual([1, 0, 0]);

  const key = page.getByRole('button', { name: 'Key' }).element() as HTMLElement;
  key.focus();
  // A short press of the key must not confirm, though browsers turn Enter on a button into a
  // click.
  await userEvent.keyboard('{Enter}');
  expect(counts()).toEqual([1, 0, 0]);
  // `{Enter>}` keeps the key down and `{/Enter}` lets it go, 1900 ms later, when the bar has long
  // been full.
  await userEvent.keyboard('{Enter>}');
  await pause(1900);
  await userEvent.keyboard('{/Enter}');
  expect(counts()).toEqual([1, 1, 0]);

  // A click made by script has a `detail` of 0, like that of a screen reader, and confirms without
  // any hold.
  (page.getByRole('button', { name: 'Reader' }).element() as HTMLElement).click();
  expect(counts()).toEqual([1, 1, 1]);
});

/**
 * Starts without a stamp and changes at each click, so odd clicks stamp and even ones take the
 * stamp back.
 */
function Seal() {
  const [isStamped, setStamped] = useState(false);
  return (
    <button type="button" onClick={() => setStamped(!isStamped)}>
      <GlyphRing stamped={isStamped} glyph="印" diameter={44} glyphSize={20} />
    </button>
  );
}

// The three clicks stamp, take back and stamp again. Sounds therefore count 1, 1, 2, and the hold
// is taken and released twice, not three times.
test('a seal sounds once as it touches the paper, and keeps prompts away meanwhile', async () => {
  const heard = vi.spyOn(sharedSound, 'playCue').mockImplementation(() => {});
  const holds: string[] = [];
  const hold = () => {
    holds.push('taken');
    return () => holds.push('released');
  };
  await show(
    <StampHold value={hold}>
      <Seal />
    </StampHold>,
  );
  const button = page.getByRole('button');
  for (const expected of [1, 1, 2]) {
    await button.click();
    // Outlasts the 280 ms of the stamping, so that its sound and the release have happened.
    await pause(600);
    expect(heard).toHaveBeenCalledTimes(expected);
  }
  expect(holds).toEqual(['taken', 'released', 'taken', 'released']);
});

// The long text has to end up between 80 and 90 wide: within its box, but not smaller than needed.
// The other two have room enough, one of them because it may fill two lines, and keep their 20
// pixels.
test('a text shrinks until it fits, and no further', async () => {
  const words = 'Several words that need more room';
  await show(
    <div style={{ width: 90, fontSize: 20 }}>
      <FittedText>{words}</FittedText>
      <FittedText lines={2}>Two lines</FittedText>
      <FittedText>Short</FittedText>
    </div>,
  );
  await expect.element(page.getByText(words)).toBeVisible();
  const sizeOf = (text: string) => page.getByText(text).element().getBoundingClientRect();
  expect(sizeOf(words).width).toBeLessThanOrEqual(90);
  expect(sizeOf(words).width).toBeGreaterThan(80);
  expect(getComputedStyle(page.getByText('Two lines').element()).fontSize).toBe('20px');
  expect(getComputedStyle(page.getByText('Short').element()).fontSize).toBe('20px');
});

// A long German word at double text size in a row 200 wide leaves the least room beside the
// switch.
test('with large letters, the longest word of a row stays clear of its switch', async () => {
  const window = windowDataFrom({ ...browserWindow.metrics.value, textScale: 2 });
  await show(
    <WindowScope window={window} style={{ width: 200 }}>
      <SettingsSwitchRow title="Nutzungsbedingungen" value onChanged={() => {}} />
    </WindowScope>,
  );
  await expect.element(page.getByRole('switch')).toBeVisible();
  // A range measures the letters themselves; the element around them may be wider than the word.
  const word = document.createRange();
  word.selectNodeContents(page.getByText('Nutzungsbedingungen').element());
  const { right } = page.getByRole('switch').element().getBoundingClientRect();
  // Asked repeatedly, as the fitting may settle after the first drawing. With the switch ending at
  // 200, the word has to end before 138.
  await expect.poll(() => word.getBoundingClientRect().right).toBeLessThan(right - 16 - 46);
  // A single rectangle means that the word was not broken over two lines.
  expect(word.getClientRects()).toHaveLength(1);
});

// Uses one root for all three drawings, so the frame and its remembered sizes live on from one to
// the next.
test('texts in one frame have the size of the one with the least room', async () => {
  const rows = (words: string) => (
    <div style={{ width: 90, fontSize: 20 }}>
      <FittedFrame>
        <FittedText>Short</FittedText>
        <FittedText>{words}</FittedText>
        <Wheel label="Wheel" items={['One', 'Two']} selected={0} onSelect={() => {}} />
      </FittedFrame>
    </div>
  );
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  const sizeOf = (words: string) =>
    getComputedStyle(page.getByText(words, { exact: true }).element()).fontSize;
  // Long, short, long: the second drawing shows that the texts grow back to 20 pixels once the
  // need is gone, the third that they shrink again. The wheel's items have to follow as well.
  for (const words of ['Far too long for its place', 'Fits', 'Again much too long for it']) {
    root.render(<TextProvider text={text}>{rows(words)}</TextProvider>);
    await expect.element(page.getByText(words)).toBeVisible();
    const isLong = words !== 'Fits';
    expect(sizeOf('Short') !== '20px').toBe(isLong);
    expect([sizeOf(words), sizeOf('Two')]).toEqual([sizeOf('Short'), sizeOf('Short')]);
  }
});

// Focus and choice are separate here: the arrow moves the focus without calling `onSelect`, and
// Enter then reports the tab's index, 1.
test('the arrow keys go to another tab, and only Enter chooses it', async () => {
  const onSelect = vi.fn();
  await show(<UnderlineTabs labels={['Now', 'Later']} selected={0} onSelect={onSelect} />);
  await expect.element(page.getByRole('tab', { name: 'Now' })).toBeVisible();
  await userEvent.tab();
  await userEvent.keyboard('{ArrowRight}');
  await expect.element(page.getByRole('tab', { name: 'Later' })).toHaveFocus();
  expect(onSelect).not.toHaveBeenCalled();
  await userEvent.keyboard('{Enter}');
  expect(onSelect).toHaveBeenCalledExactlyOnceWith(1);
});

/**
 * Begins at the middle number, so that there is a neighbour on either side whichever way the row
 * runs.
 */
function Numbers() {
  const [chosen, choose] = useState(2);
  const choices = [1, 2, 3].map((value) => ({ value, label: `${value}` }));
  const look = { className: undefined, choiceClass: undefined, style: { display: 'flex' } };
  return <ChoiceRow label="Numbers" {...{ choices, chosen, ...look }} onChoose={choose} />;
}

// From 2, the right arrow leads to 3 in a row that runs left to right, and to 1 in the other.
// Comparing positions instead of numbers lets one test serve both.
test.each(['ltr', 'rtl'])('the right arrow chooses what lies there: %s', async (dir) => {
  await show(
    <div dir={dir}>
      <Numbers />
    </div>,
  );
  const chosen = page.getByRole('radio', { checked: true });
  await expect.element(chosen).toHaveTextContent('2');
  // `chosen` is looked up anew at each use and follows the choice; this keeps hold of the element
  // that was chosen first.
  const before = chosen.element() as HTMLElement;
  before.focus();
  await userEvent.keyboard('{ArrowRight}');
  await expect.element(chosen).not.toHaveTextContent('2');
  const leftOf = (element: Element) => element.getBoundingClientRect().left;
  expect(leftOf(chosen.element())).toBeGreaterThan(leftOf(before));
});
