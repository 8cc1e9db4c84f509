import { type ComponentType, useEffect, useState } from 'react';
import { loadedPart, loadPart } from '#platform/load-part.ts';
import { inSpareTime } from '#platform/spare-time.ts';
import type { IntroStep } from './intro-pages.ts';
import { IntroTextCastScene } from './scenes/text-cast-scene.tsx';

interface SceneFile {
  readonly default: ComponentType;
}

/** The first scene comes with the introduction, the others while people look at it. */
const later: Readonly<Record<Exclude<IntroStep, 'cast'>, () => Promise<SceneFile>>> = {
  read_ask: () => import('./scenes/read-ask-scene.tsx'),
  record: () => import('./scenes/note-scene.tsx'),
};

/** Whoever goes on quickly is to find the next scenes there. */
export const prepareScenes = (steps: readonly IntroStep[]): (() => void) =>
  inSpareTime(() => {
    for (const step of steps) if (step !== 'cast') loadPart(later[step]).catch(() => {});
    return true;
  });

export function IntroScene({ step }: { readonly step: IntroStep }) {
  return step === 'cast' ? <IntroTextCastScene /> : <LaterScene load={later[step]} />;
}

/** Without its scene, a page still has its words. */
function LaterScene({ load }: { readonly load: () => Promise<SceneFile> }) {
  const [file, setFile] = useState(() => loadedPart(load));
  useEffect(() => {
    loadPart(load).then(setFile, (error) => console.warn('A scene did not load:', error));
  }, [load]);
  return file ? <file.default /> : null;
}
