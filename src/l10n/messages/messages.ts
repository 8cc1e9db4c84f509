import { account } from './account.ts';
import { ask } from './ask.ts';
import { atlas } from './atlas.ts';
import { calendar } from './calendar.ts';
import { card } from './card.ts';
import { casting } from './casting.ts';
import { classics } from './classics.ts';
import { common } from './common.ts';
import { day } from './day.ts';
import { faces } from './faces.ts';
import { hall } from './hall.ts';
import { home } from './home.ts';
import { knowledge } from './knowledge.ts';
import { me } from './me.ts';
import { natal } from './natal.ts';
import { notify } from './notify.ts';
import { paper } from './paper.ts';
import { place } from './place.ts';
import { seals } from './seals.ts';
import { settings } from './settings.ts';
import { share } from './share.ts';
import { shelf } from './shelf.ts';
import { shell } from './shell.ts';
import { sound } from './sound.ts';
import { wallpapers } from './wallpapers.ts';

/**
 * The whole catalogue: one file for each part of the app, named after it. Before you add a message,
 * look with `npm run texts -- WORDS`: there may be one already. Then write it into the file of the
 * screen that shows it, in the group where a reader meets it; what many screens say is in
 * `common.ts`. Nothing has to be built again by hand: `text('yourKey', { count: 2 })` knows the key
 * at once, and the language files are put together when the app is built or served.
 *
 *   photoCopies: {
 *     args: { count: 'int', place: 'text' },
 *     en: '{count, plural, one{1 copy} other{{count} copies}} in {place}',
 *     zh: '{place}有 {count} 份',
 *   },
 *
 * The forms of a plural are zero, one, two, few, many and other; zero is for exactly 0.
 */
export const messages = {
  ...account,
  ...ask,
  ...atlas,
  ...calendar,
  ...card,
  ...casting,
  ...classics,
  ...common,
  ...day,
  ...faces,
  ...hall,
  ...home,
  ...knowledge,
  ...me,
  ...natal,
  ...notify,
  ...paper,
  ...place,
  ...seals,
  ...settings,
  ...share,
  ...shelf,
  ...shell,
  ...sound,
  ...wallpapers,
};
