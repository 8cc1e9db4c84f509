/*
 * Holds, for each content language but Traditional Chinese, the words that fill a sentence when no
 * name is known. Each row is a plain tuple read by position, and the Record type makes the
 * compiler demand a row for every language it covers. Code that looks up a row has to settle on
 * another key for zhHant first.
 */
import type { ContentLanguage } from '../content-language.ts';

/**
 * The labels are only for reading: all seven slots are strings, so two swapped words still
 * compile. Words carry their article where the language wants one, as in "la famille", and the
 * German companions stand in the dative. Slots "two" and "other" may hold the same word, as in
 * Russian and Turkish.
 */
type Row = readonly [
  family: string,
  friends: string,
  colleagues: string,
  two: string,
  other: string,
  child: string,
  place: string,
];

/** What stands for companions, a child and a place that have no names. */
// biome-ignore format: a table reads by its columns
export const placeholderWords: Readonly<Record<Exclude<ContentLanguage, 'zhHant'>, Row>> = {
  zh: ['家人', '朋友', '同事', '同伴', '同行的人', '孩子', '目的地'],
  ja: ['家族', '友人', '同僚', 'ふたり', '同行者', '子ども', '目的地'],
  it: ['i familiari', 'gli amici', 'i colleghi', 'l’altra persona', 'chi ti accompagna', 'il bambino', 'la destinazione'],
  nl: ['je familie', 'je vrienden', 'je collega’s', 'de ander', 'je gezelschap', 'het kind', 'de bestemming'],
  ru: ['семья', 'кто-то из друзей', 'кто-то из коллег', 'спутник', 'спутник', 'ребёнок', 'место назначения'],
  tr: ['aileniz', 'arkadaşınız', 'iş arkadaşınız', 'yanınızdaki kişi', 'yanınızdaki kişi', 'çocuğunuz', 'gidilecek yer'],
  id: ['keluarga', 'teman', 'rekan kerja', 'rekan', 'orang yang menyertai', 'anak', 'tujuan'],
  th: ['ครอบครัว', 'เพื่อน', 'เพื่อนร่วมงาน', 'ผู้ร่วมทาง', 'ผู้ร่วมทาง', 'บุตร', 'จุดหมาย'],
  fr: ['la famille', 'les amis', 'les collègues', 'l’autre personne', 'la personne qui vous accompagne', 'l’enfant', 'la destination'],
  es: ['tu familia', 'tus amistades', 'tus colegas', 'la otra persona', 'quien te acompaña', 'tu hijo', 'el lugar de llegada'],
  vi: ['gia đình', 'bạn bè', 'đồng nghiệp', 'người đồng hành', 'người đi cùng', 'trẻ', 'điểm đến'],
  de: ['der Familie', 'Freunden', 'Kollegen', 'der Begleitung', 'der Begleitung', 'das Kind', 'das Reiseziel'],
  en: ['family', 'friends', 'colleagues', 'the other person', 'the person with you', 'the child', 'the destination'],
  hi: ['परिवार', 'मित्र', 'सहकर्मी', 'साथी', 'साथी', 'बच्चे', 'गंतव्य'],
  ar: ['الأسرة', 'الأصدقاء', 'الزملاء', 'الرفيق', 'من يرافقك', 'الطفل', 'الوجهة'],
  ko: ['가족', '친구', '동료', '동반자', '동행자', '아이', '목적지'],
  ptBr: ['a família', 'os amigos', 'os colegas', 'a outra pessoa', 'a companhia', 'a criança', 'o local'],
};
