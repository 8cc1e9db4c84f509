/*
 * Translates the stored Chinese names of three example places by their position in a list, and
 * leaves other names alone.
 */
import type { ContentLanguage } from '../content-language.ts';

type Places = readonly [trail: string, desk: string, river: string];

/**
 * The order is the key: each row below has to name trail, desk and river in this order, or a place
 * would show under another's name.
 */
const known: Places = ['郊外山径', '案头', '河边'];

/** The places of the example signs, which are stored in Chinese. */
const places: Readonly<Record<Exclude<ContentLanguage, 'zh'>, Places>> = {
  zhHant: ['郊外山徑', '案頭', '河邊'],
  ja: ['郊外の山道', '机', '川辺'],
  ko: ['교외 산길', '책상', '강가'],
  en: ['Hill path', 'Desk', 'Riverside'],
  de: ['Bergpfad', 'Schreibtisch', 'Flussufer'],
  nl: ['Bergpad', 'Bureau', 'Rivieroever'],
  fr: ['Sentier de montagne', 'Bureau', 'Bord de rivière'],
  es: ['Sendero de montaña', 'Escritorio', 'Orilla del río'],
  it: ['Sentiero di montagna', 'Scrivania', 'Riva del fiume'],
  ptBr: ['Trilha na serra', 'Escrivaninha', 'Beira do rio'],
  ru: ['Горная тропа', 'Письменный стол', 'Берег реки'],
  tr: ['Dağ yolu', 'Çalışma masası', 'Nehir kıyısı'],
  id: ['Jalan bukit', 'Meja kerja', 'Tepi sungai'],
  vi: ['Đường núi ngoại ô', 'Bàn làm việc', 'Bờ sông'],
  th: ['ทางเขาชานเมือง', 'โต๊ะทำงาน', 'ริมแม่น้ำ'],
  hi: ['पहाड़ी पगडंडी', 'मेज़', 'नदी का किनारा'],
  ar: ['درب الجبل', 'المكتب', 'ضفة النهر'],
};

/** A place as it is shown: what the user wrote stays as it is. */
export function shownPlace(language: ContentLanguage, place: string): string {
  const name = place.trim();
  // 案头 has index 1, so English shows Desk. A name that isn't known has index -1, which finds
  // nothing, and the trimmed name comes back.
  return language === 'zh' ? name : (places[language][known.indexOf(name)] ?? name);
}
