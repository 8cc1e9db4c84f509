/*
 * Converts names between Chinese and Japanese character forms with OpenCC. The Taiwan, Hong Kong
 * and Japanese forms all start from simplified characters, so a name may come in either script.
 */
import * as OpenCC from 'opencc-js';

const convert = (from: 'cn' | 't' | 'jp', to: 'cn' | 't' | 'tw' | 'hk' | 'jp') =>
  OpenCC.Converter({ from, to });

const toSimplified = convert('t', 'cn');
const toTaiwan = convert('cn', 'tw');
const toHongKong = convert('cn', 'hk');
const toOldForms = convert('cn', 't');
const toJapanese = convert('t', 'jp');
const fromJapanese = convert('jp', 'cn');

// In names 里 is a sound or an old measure, never 裏, "inside".
const keepLi = (name: string) => name.replace(/[裏裡]/g, '里');

export const simplified = (name: string) => toSimplified(name);
export const traditional = (name: string) => keepLi(toTaiwan(toSimplified(name)));
export const hongKong = (name: string) => keepLi(toHongKong(toSimplified(name)));
/**
 * The Japanese converter takes old forms, hence the step in between; keepLi runs before it.
 */
export const japaneseForms = (name: string) => toJapanese(keepLi(toOldForms(toSimplified(name))));
export const simplifiedFromJapanese = (name: string) => fromJapanese(name);
