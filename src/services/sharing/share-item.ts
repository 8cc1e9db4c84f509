import type { Listenable } from '#base/notifier.ts';
import type { Text } from '#l10n/text.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { ShareKind } from './picture-share.ts';

/** Something that may be in a picture or not. */
export interface ShareOption {
  readonly key: string;
  readonly label: string;
  readonly description?: string;
}

export interface ShareFaceChoice {
  readonly value: string;
  readonly label: string;
}

export interface ShareChoices {
  readonly face?: string | undefined;
  /** The keys of the options that are on. */
  readonly on: ReadonlySet<string>;
}

export function withOption(choices: ShareChoices, key: string, isOn: boolean): ShareChoices {
  const on = new Set(choices.on);
  if (isOn) on.add(key);
  else on.delete(key);
  return { ...choices, on };
}

export interface SharePicture {
  readonly width: number;
  readonly height: number;
  readonly paint: (pen: Pen) => void;
  /** What it shows, for those who hear it. */
  readonly spoken: string;
}

/** What a share panel is about. */
export interface ShareItem {
  readonly kind: ShareKind;
  readonly fileName: (text: Text, choices: ShareChoices) => string;
  readonly title: (text: Text) => string;
  readonly options: (text: Text) => readonly ShareOption[];
  readonly faces: (text: Text) => readonly ShareFaceChoice[];
  readonly firstChoices: ShareChoices;
  /** Tells when something else is to be drawn. */
  readonly changes?: Listenable;
  /** Puts a picture together, with everything at hand that it needs. */
  readonly draw: (text: Text, choices: ShareChoices) => Promise<SharePicture>;
}
