const hints = new Map([
  ['木', '带回一张树影或叶脉的照片，收藏今天的森林。'],
  ['金', '找一样会发出金属声的东西，轻轻敲一下。'],
  ['水', '记下今天遇见的一处水，河、雨或杯子都算。'],
  ['火', '记下今天最亮的一处光在哪里。'],
  ['土', '拍一张今天脚下的地面。'],
]);

/** A small thing to do, after the element that ends the name: 海中金 is metal. */
export function nayinHint(nayin: string): string {
  return hints.get(nayin.slice(-1)) ?? '留下一件今天的小物证。';
}
