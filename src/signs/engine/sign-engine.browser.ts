/*
 * Computes the stored signs in a browser and compares their ids, which hang on the input key as
 * well as the instant.
 */
import { expect, test } from 'vitest';
import { SignEngine } from './sign-engine.ts';
import { storedSigns, utcDevice } from './stored-signs.fixture.ts';

test('a browser computes the same signs as Node', () => {
  for (const { request, id } of Object.values(storedSigns)) {
    const sign = SignEngine.compute(SignEngine.fromJson(request, utcDevice));
    expect(sign.id).toBe(`tessavel-rules-0.1.0:${id}`);
  }
});
