/*
 * Checks how AskGlowModel ages a mood, lights its ticks and behaves with reduced motion. Time
 * passes only through step and the instants handed in, so no test waits for a real clock.
 */
import { describe, expect, test } from 'vitest';
import { AskGlowModel, type AskGlowState } from './ask-glow-model.ts';

const nowMs = Date.UTC(2026, 5, 1);

/**
 * Lives in steps of a thirtieth of a second with the dock closed: 10 seconds are 300 steps.
 */
function lived(model: AskGlowModel, seconds: number): AskGlowModel {
  const steps = Math.round(seconds * 30);
  for (let step = 0; step < steps; step++) model.step(1 / 30, 0);
  return model;
}

function modelIn(state: AskGlowState): AskGlowModel {
  const model = new AskGlowModel();
  model.setState(state, nowMs);
  return model;
}

describe('the light behind the dock', () => {
  test('runs on while one waits, more slowly after twenty seconds', () => {
    const model = modelIn({ mood: 'waiting', sinceMs: nowMs });
    expect(lived(model, 10).lookFor(0).speed).toBeCloseTo(2.6);
    // 25 seconds in all: (25 - 20) / 4 + 9.8 = 11.05.
    expect(lived(model, 15).growth).toBeCloseTo(11.05);
    expect(model.lookFor(0).speed).toBeCloseTo(1.5, 2);
  });

  test('knows how long a question has waited before the page was opened', () => {
    const model = modelIn({ mood: 'waiting', sinceMs: nowMs - 30_000 });
    model.step(1 / 30, 0);
    expect(model.growth).toBeCloseTo((30 - 20) / 4 + 9.8, 1);
  });

  test('flares up only for an answer that was waited for', () => {
    const answered = { mood: 'answered', sinceMs: nowMs } as const;
    // The flare only fades from what waiting has lit, and here it starts at 0.
    expect(lived(modelIn(answered), 0.1).flare).toBe(0);

    const model = lived(modelIn({ mood: 'waiting', sinceMs: nowMs }), 2);
    model.setState(answered, nowMs);
    model.step(0.01, 0);
    // At an age of 0.01 it is about 1.48; after 1.4 seconds it is gone.
    expect(model.flare).toBeCloseTo(1.5, 1);
    expect(lived(model, 1.5).flare).toBe(0);
  });

  test('stands still for who wants less motion, in the look of the moment', () => {
    const model = new AskGlowModel();
    // Set before listening, because the setter notifies, too.
    model.isReduced = true;
    let told = 0;
    model.listen(() => {
      told += 1;
    });
    model.setState({ mood: 'waiting', sinceMs: nowMs - 60_000 }, nowMs);
    expect(told).toBe(1);
    // After 60 seconds a moving light would have slowed to 1.5; the still one keeps the first
    // waiting look.
    expect(model.lookFor(0).speed).toBe(2.6);
    expect(model.lookFor(1).gather).toBe(1);
  });
});
