/*
 * Tests the consent gate in a real browser, drawn into a page of its own over preferences held in
 * memory. The first test starts with a current answer and expects no question; the second starts
 * with an older one and goes through Back, declining, returning and a failed write before the gate
 * opens.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { patience } from '#base/patience.fixture.ts';
import { browserLifecycle } from '#platform/lifecycle.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { consentKey } from '#platform/zone-consent.ts';
import { passConsentGate } from './consent-gate.tsx';

/**
 * The gate isn't awaited, since it stays pending until somebody agrees. The spy passed tells
 * whether it has opened.
 */
function openGate(answer: string) {
  const preferences = memoryPreferences({ [consentKey]: answer });
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  const passed = vi.fn();
  void passConsentGate(root, async () => preferences).then(passed);
  return { preferences, passed };
}

test('who has agreed to this version is not asked again', async () => {
  const { passed } = openGate('2026-10-30');
  await vi.waitFor(() => expect(passed).toHaveBeenCalled(), patience);
  expect(document.querySelector('[data-testid="cn-consent-sheet"]')).toBeNull();
});

test('nobody passes by going back or declining, and one yes is stored once', async () => {
  const { preferences, passed } = openGate('2026-10-29');
  // Only the first write fails; later calls reach the real set.
  const set = vi.spyOn(preferences, 'set').mockResolvedValueOnce(false);
  const title = page.getByTestId('cn-consent-title');
  await expect.element(title).toHaveTextContent('用户协议与隐私政策');
  await userEvent.keyboard('{Escape}');
  await expect.element(title).toHaveTextContent('确认放弃使用？');
  // The page before this one would take the test away.
  const go = vi.spyOn(history, 'go').mockImplementation(() => {});
  await page.getByText('不同意并退出').click();
  await expect.element(page.getByTestId('cn-consent-left')).toHaveFocus();
  expect(go).toHaveBeenCalledOnce();
  go.mockRestore();
  // Stands for people coming back to the page: the farewell takes a change of the lifecycle state
  // as the sign to ask anew.
  browserLifecycle.state.value = 'paused';
  await expect.element(title).toHaveTextContent('用户协议与隐私政策');
  await page.getByText('不同意').click();
  await expect.element(title).toHaveTextContent('确认放弃使用？');

  const accept = page.getByTestId('cn-consent-accept');
  await accept.click();
  await expect.element(accept).toBeEnabled();
  expect(passed).not.toHaveBeenCalled();
  await accept.dblClick();
  await vi.waitFor(() => expect(passed).toHaveBeenCalled(), patience);
  // One call for the write that failed and one for the double click, whose second click must store
  // nothing.
  expect(set).toHaveBeenCalledTimes(2);
  expect(preferences.get(consentKey)).toBe('2026-10-30');
});
