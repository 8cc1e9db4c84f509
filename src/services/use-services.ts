/*
 * Hands the app's services down the React tree, and throws at once where no provider stands above
 * a view.
 */
import { createContext, useContext } from 'react';
import type { AppServices } from './services.ts';

export const ServicesContext = createContext<AppServices | undefined>(undefined);

export function useServices(): AppServices {
  const services = useContext(ServicesContext);
  if (!services) throw new Error('No services stand around this view');
  return services;
}
