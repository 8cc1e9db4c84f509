import { twoDigits } from '#calendar/gregorian.ts';
import type { ShareItem } from '#services/sharing/share-item.ts';
import type { BirthDialFrame } from '../dial/birth-dial-frame.ts';
import type { DialSelection } from '../natal-draft.ts';
import { drawSkyCard } from './sky-share-card.ts';

/** What the name of the file tells of a birth: 19900512, or 0512 without the year. */
function fileStamp({ year, month, day }: DialSelection, hidesYear: boolean): string {
  if (month === undefined || day === undefined) return String(year);
  return (hidesYear ? '' : year) + twoDigits(month) + twoDigits(day);
}

const hidingYear = 'hide-year';

/** The sky of a birth dial as it stands, as a picture. */
export const skyShareItem = (frame: BirthDialFrame, selection: DialSelection): ShareItem => ({
  kind: 'birth',
  fileName: (text, { on }) =>
    text('natalImageFileName', { stamp: fileStamp(selection, on.has(hidingYear)) }),
  title: (text) => text('natalShareDetails'),
  options: (text) =>
    selection.day === undefined ? [] : [{ key: hidingYear, label: text('natalHideYear') }],
  faces: () => [],
  firstChoices: { on: new Set() },
  draw: (text, { on }) => drawSkyCard({ frame, text, hidesYear: on.has(hidingYear) }),
});
