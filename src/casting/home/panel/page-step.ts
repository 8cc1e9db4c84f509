import { createContext, useContext } from 'react';
import { AnimatedValue } from '#ui/motion/animated-value.ts';

/** The step at which the page around a view is open, 0 to 2, as it moves. */
export const PageStepContext = createContext(new AnimatedValue({ value: 2 }));

export const usePageStep = (): AnimatedValue => useContext(PageStepContext);
