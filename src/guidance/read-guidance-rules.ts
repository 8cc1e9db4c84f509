import { afterStart } from '#platform/spare-time.ts';
import rulesUrl from '../../assets/guidance/home_guidance_defaults.json?url';
import { type GuidanceServices, guidanceOf } from './guidance-engine.ts';

/** Takes the hints' rules from their file, once nobody waits for the app any more. */
export function readGuidanceRules(services: GuidanceServices): void {
  afterStart(() =>
    fetch(rulesUrl)
      .then((response) => (response.ok ? response.text() : Promise.reject(response.status)))
      .then((rules) => guidanceOf(services).takeRules(rules))
      .catch((error) => console.warn(`The hints stay as they were built: ${error}`)),
  );
}
