/*
 * Holds the cards that belong to certain days, in two tables whose rows share one shape: id,
 * practice, themes, minutes, the text in Chinese, English and Japanese, the slot, and the day. The
 * first table names its day by the Chinese name of a solar term, from 立春 round to 大寒; the second
 * gives a range of dates in one of two calendars. The two helpers build those ranges while the
 * module loads, so they must stand above the tables. The types take any string as a term, a theme
 * or a date, so a slip in one of them still compiles.
 */
import type { DayRange, DayRow } from './rows.ts';

/**
 * A range in the Chinese calendar, as month and day with two digits each and no year, so that it
 * holds for any year. With one date the range begins and ends on it: `lunar('05-05')` runs from
 * 05-05 to 05-05, so both ends must count as inside. Two dates serve feasts that last or that
 * vary: Little New Year is kept on the 23rd or the 24th, and New Year's Eve is written as 12-29 to
 * 12-30 because a lunar month has 29 or 30 days.
 */
const lunar = (from: string, to = from): DayRange => ({ calendar: 'lunar', from, to });
/**
 * The same in the common calendar, for the first and the last day of the year. The calendar has to
 * go with the dates, since the same digits mean different days: `solar('01-01')` is the first of
 * January, while the greeting card's `lunar('01-01', '01-03')` begins at the Chinese New Year,
 * some weeks later. No range here runs over the end of a year, so `from` is not later than `to` in
 * any of them. Solar terms are not written this way: their dates shift by a day or so between
 * years, and their cards go by name.
 */
const solar = (from: string, to = from): DayRange => ({ calendar: 'solar', from, to });

/** One for each solar term; they speak of weather, so they are for the northern half of the Earth. */
// biome-ignore format: a card a line
export const termActions: readonly DayRow[] = [
  ['st01', 'term-buds', 'discover advance', 2, '找一根枝条，看芽鼓起来没有。', 'Find a twig and see whether its buds have swollen.', '枝を一本見つけ、芽がふくらんだか見る。', 'mind', '立春'],
  ['st02', 'term-rain', 'rest discover', 2, '摸一摸外面的土或墙，看潮了没有。', 'Touch the soil or a wall outside and feel whether it is damp.', '外の土か壁にさわり、湿っているか確かめる。', 'body', '雨水'],
  ['st03', 'term-insects', 'discover', 2, '在墙根或窗台上，找一只醒过来的小虫。', 'Look along a wall or a sill for an insect that has woken up.', '壁ぎわか窓辺で、目を覚ました虫を一匹探す。', 'mind', '惊蛰'],
  ['st04', 'term-egg', 'clarify create', 3, '今天昼夜一样长：试着把一样东西立稳。', 'Day and night are equal now. Try to balance something upright.', '昼と夜が同じ長さ。何かをまっすぐ立ててみる。', 'body', '春分'],
  ['st05', 'term-remembering', 'connect', 3, '想起一位不在了的人，说一件他爱做的事。', 'Remember someone who is gone, and one thing they loved to do.', 'もういない人を思い、その人が好きだったことを一つ言う。', 'mind', '清明'],
  ['st06', 'term-tea', 'rest create', 3, '泡一杯绿茶，看叶子慢慢沉下去。', 'Make a cup of green tea and watch the leaves sink.', '緑茶をいれて、葉が沈むのを見る。', 'body', '谷雨'],
  ['st07', 'term-shade', 'rest discover', 2, '走到今年的第一片树荫底下，站一会儿。', 'Stand for a moment in the first real shade of the year.', '今年はじめての木陰に入り、少し立つ。', 'body', '立夏'],
  ['st08', 'term-almost-full', 'clarify rest', 1, '把一样东西装到八分满，留一点空。', 'Fill something to eight tenths and leave the rest empty.', '何かを八分目まで入れて、すき間を残す。', 'mind', '小满'],
  ['st09', 'term-sowing', 'advance create', 3, '把一粒种子、一根葱头，或者一个念头，种下去。', 'Plant a seed, the root end of an onion, or an idea.', '種か、ねぎの根か、思いつきを一つ植える。', 'mind', '芒种'],
  ['st10', 'term-noon-shadow', 'discover', 1, '中午出去，看看一年里最短的影子。', 'Go out around noon and see the shortest shadow of the year.', '昼ごろ外に出て、一年でいちばん短い影を見る。', 'body', '夏至'],
  ['st11', 'term-fan', 'rest connect', 1, '折一把纸扇，给自己扇，也给旁边的人扇。', 'Fold a paper fan. Fan yourself, and whoever is next to you.', '紙で扇を折り、自分にも、となりの人にも風を送る。', 'body', '小暑'],
  ['st12', 'term-cool-water', 'rest', 2, '让凉水从手腕上流过，数到二十。', 'Let cool water run over your wrists while you count to twenty.', '手首に冷たい水を流し、二十数える。', 'body', '大暑'],
  ['st13', 'term-first-leaf', 'discover clarify', 2, '天还热，找一找第一片变黄的叶子。', 'It is still hot, but look for the first leaf that has turned.', 'まだ暑いけれど、最初に色づいた葉を探す。', 'mind', '立秋'],
  ['st14', 'term-evening-air', 'rest', 2, '傍晚开窗，等第一阵不热的风。', 'Open a window towards evening and wait for the first breeze that isn’t hot.', '夕方に窓を開け、暑くない最初の風を待つ。', 'body', '处暑'],
  ['st15', 'term-dew', 'discover rest', 2, '早上看看草尖或车窗，有没有露水。', 'In the morning, look for dew on the grass or on a car window.', '朝、草の先か車の窓に、露があるか見る。', 'mind', '白露'],
  ['st16', 'term-halves', 'connect clarify', 2, '昼夜又平分了：把一样好吃的分一半给别人。', 'Day and night share again. Give half of something good away.', '昼と夜がまた半分ずつ。おいしいものを半分、人に分ける。', 'body', '秋分'],
  ['st17', 'term-layers', 'rest', 2, '找出一件厚一点的衣服，挂在外面。', 'Take out something warmer to wear and hang it where you will see it.', '少し厚い服を出して、見える所に掛ける。', 'body', '寒露'],
  ['st18', 'term-persimmon', 'create rest', 2, '看一样红透了的东西：柿子、枫叶，或者晚霞。', 'Look at something that has turned fully red: a persimmon, a maple, the evening sky.', '赤くなりきったものを見る。柿、もみじ、夕焼け。', 'mind', '霜降'],
  ['st19', 'term-storing', 'clarify rest', 3, '把一样今年用不着的东西收起来。', 'Put away one thing you won’t need again this year.', '今年はもう使わないものを一つしまう。', 'body', '立冬'],
  ['st20', 'term-breath-cloud', 'discover create', 1, '到外面哈一口气，看能不能看见它。', 'Go outside, breathe out, and see whether your breath shows.', '外で息を吐いて、白く見えるか確かめる。', 'body', '小雪'],
  ['st21', 'term-hot-soup', 'rest connect', 3, '喝一碗热汤，手先捧着碗暖一暖。', 'Have some hot soup, and warm your hands on the bowl first.', '温かい汁を飲む。まず両手で椀を包んで温まる。', 'body', '大雪'],
  ['st22', 'term-longest-night', 'rest connect', 2, '今天起白天一点点变长：点一盏灯，坐一会儿。', 'From now on the days grow longer. Light a lamp and sit with it.', '今日から日が少しずつ伸びる。明かりを一つともして座る。', 'mind', '冬至'],
  ['st23', 'term-rubbing-hands', 'advance rest', 1, '出门前，把耳朵和手背都搓热。', 'Before you go out, rub your ears and the backs of your hands warm.', '出かける前に、耳と手の甲をこすって温める。', 'body', '小寒'],
  ['st24', 'term-waiting-spring', 'clarify advance', 2, '最冷的时候，写下开春要做的第一件事。', 'In the coldest days, write down the first thing you will do in spring.', 'いちばん寒いころに、春になったら最初にすることを書く。', 'mind', '大寒'],
];

/** Festivals and turning points; these hold anywhere on Earth. */
// biome-ignore format: a card a line
export const festivalActions: readonly DayRow[] = [
  ['fd01', 'feast-first-page', 'advance clarify', 1, '新本子的第一页，先写今天的日期。', 'On the first page of something new, write today’s date.', '新しい何かの一ページ目に、まず今日の日付を書く。', 'mind', solar('01-01')],
  ['fd02', 'feast-porridge', 'connect rest', 5, '腊八：粥里多放一样你喜欢的豆子。', 'It is Laba: put one more thing you like into the porridge.', '臘八の日。粥に好きな豆をもう一つ入れる。', 'body', lunar('12-08')],
  ['fd03', 'feast-sweeping', 'clarify', 3, '小年扫尘：只扫平时够不到的那一处。', 'Little New Year is for dusting. Do just the spot you never reach.', '小年はほこり払いの日。ふだん届かない所だけ拭く。', 'body', lunar('12-23', '12-24')],
  ['fd04', 'feast-eve', 'connect rest', 3, '除夕：给一个不在桌边的人，留一句话。', 'New Year’s Eve: leave a few words for someone who isn’t at the table.', '大みそか。食卓にいない人へ、ひとこと残す。', 'mind', lunar('12-29', '12-30')],
  ['fd05', 'feast-greeting', 'connect advance', 3, '新年好：打一个电话拜年，不用群发。', 'Happy New Year: wish it to one person by voice, not to a list.', '新年のあいさつを、一斉送信でなく一人に声で伝える。', 'mind', lunar('01-01', '01-03')],
  ['fd06', 'feast-lantern', 'create discover', 2, '元宵：关掉大灯，只留一盏小的。', 'Lantern Festival: switch off the big light and keep one small one.', '元宵の夜。大きな明かりを消し、小さいのを一つ残す。', 'body', lunar('01-15')],
  ['fd07', 'feast-haircut', 'advance', 2, '二月二：修一修指甲或鬓角，精神一点。', 'Second of the second: trim your nails or a stray hair, and look sharp.', '二月二日。爪かえりあしを整えて、しゃんとする。', 'body', lunar('02-02')],
  ['fd08', 'feast-herbs', 'connect rest', 2, '端午：闻一闻艾草、粽叶，或者随便哪种绿叶。', 'Dragon Boat Festival: smell mugwort, bamboo leaves, or any green leaf.', '端午。よもぎ、笹、なんでも青い葉の匂いをかぐ。', 'body', lunar('05-05')],
  ['fd09', 'feast-two-stars', 'connect create', 2, '七夕：找天上最亮的两颗星，看它们隔多远。', 'Seventh Night: find the two brightest stars and see how far apart they are.', '七夕。いちばん明るい星を二つ見つけ、その間をながめる。', 'mind', lunar('07-07')],
  ['fd10', 'feast-full-moon', 'connect rest', 2, '中秋：看一眼月亮，再问一个人他那边看不看得见。', 'Mid-Autumn: look at the moon, then ask someone whether they can see it too.', '中秋。月を見て、誰かに「そちらも見える？」ときく。', 'mind', lunar('08-15')],
  ['fd11', 'feast-climbing', 'advance connect', 5, '重阳登高：上几层楼也算，到了往远处看。', 'Double Ninth is for going up high. A few floors count. Look far when you get there.', '重陽は高い所へ。何階かでもいい。着いたら遠くを見る。', 'body', lunar('09-09')],
  ['fd12', 'feast-last-day', 'clarify rest', 3, '一年的最后一天：翻出今年的第一张照片看看。', 'Last day of the year: look up the first photo you took in it.', '一年の最後の日。今年最初の写真を探して見る。', 'mind', solar('12-31')],
];
