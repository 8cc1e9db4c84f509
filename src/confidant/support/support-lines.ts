import { urlIn } from '#base/url-in.ts';
import type { CrisisSupport, SupportResource } from '#store/confidant/message-view.ts';

const line = (kind: SupportResource['kind'], phone: string, name?: string): SupportResource => ({
  kind,
  name,
  phone,
  url: undefined,
  isAllDay: false,
});

const emergency = (phone: string) => line('emergency', phone);
const helpline = (name: string, phone: string) => line('helpline', phone, name);
const allDay = (name: string, phone: string) => ({ ...helpline(name, phone), isAllDay: true });

/** Public services, by country. */
const linesByCountry: Readonly<Record<string, readonly SupportResource[]>> = {
  CN: [helpline('全国心理援助热线', '12356'), emergency('120')],
  HK: [allDay('撒瑪利亞防止自殺會', '2389 2222'), emergency('999')],
  TW: [allDay('安心專線', '1925'), allDay('生命線', '1995'), emergency('119')],
  JP: [allDay('よりそいホットライン', '0120-279-338'), emergency('119')],
  US: [allDay('988 Suicide & Crisis Lifeline', '988'), emergency('911')],
  GB: [allDay('Samaritans', '116 123'), emergency('999')],
};

/** Territories in which one calls the same numbers. */
const countryOfTerritory: Readonly<Record<string, string>> = {
  AS: 'US',
  GU: 'US',
  MP: 'US',
  PR: 'US',
  UM: 'US',
  VI: 'US',
  GG: 'GB',
  IM: 'GB',
  JE: 'GB',
};

/** Leads to those of all countries. */
const directory: SupportResource = {
  kind: 'directory',
  name: 'Find A Helpline',
  phone: undefined,
  url: __HELPLINE_DIRECTORY__,
  isAllDay: false,
};

/** What the service sent; unless one can call somebody there, those of the country come first. */
export function supportLines(
  support: CrisisSupport | undefined,
  countryCode = '',
): readonly SupportResource[] {
  const sent = support?.resources ?? [];
  const canCall = sent.some((each) => contactOf(each).kind === 'phone');
  const own = linesByCountry[countryOfTerritory[countryCode] ?? countryCode] ?? [];
  const lines = canCall ? sent : [...own, ...sent];
  return lines.some(({ kind }) => kind === 'directory') ? lines : [...lines, directory];
}

export interface SupportContact {
  readonly kind: 'phone' | 'page';
  readonly shown: string;
  /** Missing where nothing can be opened. */
  readonly link: string | undefined;
}

/** How to reach a line: by its phone, or else on its page. */
export function contactOf({ phone = '', url = '' }: SupportResource): SupportContact {
  const number = phone.replaceAll(/[^0-9+]/g, '');
  if (/\d/.test(number)) return { kind: 'phone', shown: phone, link: `tel:${number}` };
  const page = urlIn(url);
  const link = page?.protocol === 'https:' ? page.href : undefined;
  return { kind: 'page', shown: page?.host || url, link };
}
