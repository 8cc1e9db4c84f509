import { openIndexedValues, valuesTable } from './indexed-values.ts';

/** A notification that is to come. */
export interface PlannedNotice {
  readonly id: number;
  /** Of notices that have it in common, only one is ever shown. */
  readonly occasion: string;
  /** By the device's clock, in whatever zone it is then: 2026-03-17T08:00 */
  readonly when: string;
  /** Until when it may come late, on the same day; else until that ends. */
  readonly until?: string | undefined;
  readonly title: string;
  readonly body: string;
  /** The address of the picture beside the text, and of the shape in a phone's status bar. */
  readonly icon: string;
  readonly badge: string;
  /** What a tap hands back. */
  readonly payload: string;
}

type Planned = readonly PlannedNotice[];

export interface NoticePlan {
  readonly planned: Planned;
  /** The occasions of those that were shown last. */
  readonly shown: readonly string[];
}

export const noNotices: NoticePlan = { planned: [], shown: [] };

/** Where page and service worker both find what is planned. */
export interface NoticeTable {
  /** Reads and writes in one go: of two who want to show a notice, only one gets it. */
  change<Answer>(work: (plan: NoticePlan) => readonly [next: NoticePlan, Answer]): Promise<Answer>;
}

/** What the device's clock shows: 2026-03-17T08:00 */
export const deviceClockText = (nowMs: number): string => {
  const wallMs = nowMs - new Date(nowMs).getTimezoneOffset() * 60_000;
  return new Date(wallMs).toISOString().slice(0, 16);
};

/** Without a zone in it, such a text is read by the device's own. */
export const instantOfClockText = (text: string): number => Date.parse(text);

const dayOf = (clockText: string): string => clockText.slice(0, 10);

/** What its time has come for today. What nobody could show in time is left out. */
const dueOf = (planned: Planned, now: string): Planned =>
  planned.filter(
    ({ when, until }) =>
      when <= now && dayOf(when) === dayOf(now) && (until === undefined || now < until),
  );

/** More than a plan holds. */
const mostShown = 100;

function without(notices: Planned, occasions: readonly string[]): Planned {
  const known = new Set(occasions);
  // What an earlier version has planned names none.
  return notices.filter(({ occasion }) => occasion === undefined || !known.has(occasion));
}

const occasionsOf = (notices: Planned) => notices.map(({ occasion }) => occasion);

/** Hands out what is due, and plans what is to come but for what was shown already. */
function handOut({ shown }: NoticePlan, due: Planned, next: Planned) {
  const all = [...shown, ...occasionsOf(due)].slice(-mostShown);
  return [{ planned: without(next, all), shown: all }, due] as const;
}

/** Gives what is due, to be shown by the caller and nobody else. */
export const takeDue = (table: NoticeTable, now: string): Promise<Planned> =>
  table.change((plan) => {
    const { planned } = plan;
    return handOut(
      plan,
      dueOf(planned, now),
      planned.filter(({ when }) => when > now),
    );
  });

/**
 * The same with other plans for the time to come. After a flight they may hold what the former ones
 * had for an hour that the clock has passed by now: that is still to come.
 */
export const replacePlanned = (table: NoticeTable, next: Planned, now: string): Promise<Planned> =>
  table.change((plan) => handOut(plan, without(dueOf(plan.planned, now), occasionsOf(next)), next));

const plannedKey = 'planned';
const shownKey = 'shown';

let opening: Promise<IDBDatabase> | undefined;

function openTable(): Promise<IDBDatabase> {
  opening ??= openIndexedValues('tessavel-notices');
  opening.then(
    (database) => {
      database.onclose = forget;
    },
    () => forget(),
  );
  return opening;
}

function forget(): void {
  opening = undefined;
}

export const browserNoticeTable: NoticeTable = {
  async change(work) {
    const transaction = (await openTable()).transaction(valuesTable, 'readwrite');
    const table = transaction.objectStore(valuesTable);
    const shown = table.get(shownKey);
    const planned = table.get(plannedKey);
    return new Promise((resolve, reject) => {
      let answer: ReturnType<typeof work>[1];
      // The last of the two to be read.
      planned.onsuccess = () => {
        const [next, found] = work({ planned: planned.result ?? [], shown: shown.result ?? [] });
        answer = found;
        table.put(next.planned, plannedKey);
        table.put(next.shown, shownKey);
      };
      transaction.oncomplete = () => resolve(answer);
      transaction.onabort = () => reject(transaction.error);
    });
  },
};

/** How a notification looks and behaves once it is there. */
export const noticeOptions = ({ id, when, payload, body, icon, badge }: PlannedNotice) => ({
  body,
  icon,
  badge,
  tag: String(id),
  timestamp: instantOfClockText(when),
  data: payload,
});
