export interface LocaleParts {
  readonly language: string;
  readonly script?: string;
  readonly region?: string;
}

/**
 * The parts of a locale's tag with today's codes ("in" is "id"), whether it is written "zh-TW" or
 * "zh_TW". What is no tag, as the "C" of a bare system, has an empty language.
 */
export function localeParts(tag: string): LocaleParts {
  try {
    const { language, script, region } = new Intl.Locale(tag.trim().replaceAll('_', '-'));
    return { language, ...(script && { script }), ...(region && { region }) };
  } catch {
    return { language: '' };
  }
}
