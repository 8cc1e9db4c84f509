/*
 * Holds the tasks that belong to the scenes of a day, such as work, travel or study. Each row
 * begins like an everyday card, then names its scenes divided by blanks, and may end with extras:
 * what the card needs, at what times it fits, and its slot. The constants above the table are such
 * extras, shared between rows, and must be defined before it. The letter of an id goes with a
 * scene that its row names, as `t` with travel and `w` with work; the `x` rows serve several.
 * Scenes and needs are plain strings, so a misspelt one still compiles.
 */
import type { SceneRow } from './rows.ts';

/**
 * For a task that speaks of two people without naming the other: trading sounds says “each of
 * you”, so it lists a child but no companion. The opposite case, a companion without a child, is
 * the favourite moment, which writes its own list in its row. Rows without extras list no needs at
 * all.
 */
const child = { needs: ['child'] };
/**
 * For the tasks whose text contains `{companion}`, in which a name has to be filled in: choosing
 * where to stop, and leading the way for a hundred steps. Both have the mark in all three
 * languages. A new card with the mark should list `companion` as well, or it could come up when
 * there is nobody to name; and a translation that drops the mark loses the name.
 */
const childAndCompanion = { needs: ['child', 'companion'] };
/**
 * Shared by the seven `t` cards and by the one about taking another way, so a change here reaches
 * eight rows at once. The need is not implied by the scene: sitting down for three minutes and
 * naming the sky's colour also serve travel, yet list no need, as both can be done from indoors. A
 * new travel card that has to be done in the open must therefore say so itself.
 */
const outside = { needs: ['outdoor'] };
/**
 * For what a family can find just in the open: leaves or stones in five colours, and the biggest
 * tree. The list is written out in full and not put together from the two constants above, so a
 * need added to either of those does not arrive here. Neither text contains the mark for a
 * companion's name, so none is listed.
 */
const childOutside = { needs: ['child', 'outdoor'] };
/**
 * For drawing tonight's moon, the one card here that is bound to a time of day. The times stand
 * apart from the needs, in `when`, because they change by the hour and not with the people or the
 * place. A clear sky cannot be told from either list, so the text makes that condition itself, in
 * each language; keep it there when rewording the card. Without the times, the card could turn up
 * in the morning and speak of a moon still hours away.
 */
const childAtNight = { needs: ['child'], when: ['dusk', 'night'] };

/**
 * Tasks of one scene. The engine has these in Chinese for days without a pack, and signs kept then
 * name them by these ids: never give one away to another card.
 */
// biome-ignore format: a card a line
export const sceneActions: readonly SceneRow[] = [
  ['d1', 'one-corner', 'clarify', 5, '整理桌上的一个角落，只整理那一个角。', 'Tidy one corner of the table. Only that corner.', '机の隅を一つだけ片づける。その隅だけ。', 'daily work'],
  ['d2', 'first-sentence', 'rest clarify', 3, '出门前深呼吸三次，写下浮上来的第一句话。', 'Before you go out, take three deep breaths and write down the first sentence that comes.', '出かける前に深呼吸を三回。浮かんだ最初の一文を書く。', 'daily'],
  ['d3', 'first-water', 'rest', 3, '今天的第一杯水，站在窗边喝完。', 'Drink the first water of the day at the window.', '今日最初の水は、窓辺に立って飲む。', 'daily'],
  ['d4', 'one-win', 'advance clarify', 2, '定一件"做完就算赢"的事，写在纸上。', 'Choose the one thing that makes today a win once it is done. Write it on paper.', '「終われば勝ち」のことを一つ決めて、紙に書く。', 'daily work'],
  ['d5', 'another-way', 'discover', 5, '出门时换一条平常不走的路。', 'When you go out, take a way you never take.', '出かけるとき、いつもと違う道を行く。', 'daily travel', outside],
  ['d6', 'silent-hour', 'clarify rest', 60, '把手机静音一小时，记下这一小时做了什么。', 'Silence your phone for an hour and note what you did with it.', 'スマホを一時間消音にし、その間にしたことを書きとめる。', 'daily study'],
  ['d7', 'one-sentence-more', 'connect', 2, '对今天遇到的第一个人，多说一句话。', 'Say one sentence more than usual to the first person you meet.', '今日最初に会った人に、いつもより一言多く話す。', 'daily chat'],
  ['t1', 'one-more-turn', 'discover', 5, '沿顺时针方向多拐一个弯，再折回来。', 'Take one more turn clockwise, then come back.', '時計回りにもう一つ角を曲がって、戻ってくる。', 'travel', outside],
  ['t2', 'reflections', 'discover create', 3, '拍下一张水面的倒影。', 'Photograph a reflection in water.', '水に映ったものを一枚撮る。', 'travel create', outside],
  ['t3', 'arriving', 'rest', 1, '到了地方先别拍照，站着看满一分钟。', 'When you arrive, take no photo yet. Stand and look for a whole minute.', '着いたら、まだ撮らない。立ったまま一分ながめる。', 'travel', outside],
  ['t4', 'only-here', 'discover', 5, '找一样只有这里才有的东西，带回去或拍下来。', 'Find something that exists only here. Take it home, or take its picture.', 'ここにしかないものを見つけ、持ち帰るか写真に撮る。', 'travel family', outside],
  ['t5', 'asking-locals', 'connect discover', 3, '问一个本地人一个具体的问题。', 'Ask someone who lives here one precise question.', '土地の人に、具体的なことを一つたずねる。', 'travel', outside],
  ['t6', 'highest-point', 'discover', 5, '走到最高处，朝来的方向看一眼。', 'Go to the highest point and look back the way you came.', 'いちばん高い所まで行き、来た方を見る。', 'travel', outside],
  ['t7', 'place-names', 'clarify', 2, '记下今天走过的第一个和最后一个地名。', 'Note the first and the last place name of today’s way.', '今日通った最初と最後の地名を書きとめる。', 'travel', outside],
  ['f1', 'their-choice', 'connect', 5, '让 {companion} 选一次值得停留的地方，你不改。', 'Let {companion} choose where to stop, and leave it at that.', '立ち止まる場所を{companion}に選んでもらい、変えない。', 'family', childAndCompanion],
  ['f2', 'trading-sounds', 'discover connect', 3, '两个人各找一种声音，再交换描述。', 'Each of you finds a sound. Then describe them to each other.', 'それぞれ音を一つ見つけて、どんな音か話し合う。', 'family', child],
  ['f3', 'hundred-steps', 'connect discover', 3, '让 {companion} 带路，走一百步。', 'Let {companion} lead the way for a hundred steps.', '{companion}に先を歩いてもらい、百歩ついていく。', 'family', childAndCompanion],
  ['f4', 'five-colours', 'discover', 5, '一起数出五种颜色的叶子或石头。', 'Together, find leaves or stones in five colours.', '葉っぱか石を、いっしょに五色見つける。', 'family', childOutside],
  ['f5', 'drawing-the-moon', 'create', 5, '天气和场地合适时，一起画下今晚的月亮。', 'If the sky is clear, draw tonight’s moon together.', '空が晴れていたら、今夜の月をいっしょに描く。', 'family create', childAtNight],
  ['f6', 'favourite-moment', 'connect', 3, '互相问一句"你今天最喜欢的一刻"，认真听完。', 'Ask each other for today’s favourite moment, and listen to the end.', '「今日いちばん好きだった時間」をきき合い、最後まで聞く。', 'family chat', { needs: ['companion'] }],
  ['f7', 'biggest-tree', 'discover connect', 5, '找一棵最大的树，两个人一起抱一抱量一量。', 'Find the biggest tree and measure it with your arms, together.', 'いちばん大きな木を探し、二人で腕をまわして測る。', 'family', childOutside],
  ['w1', 'small-delivery', 'advance', 15, '选一个十五分钟能交出的小成果，先交出去。', 'Pick something you can hand in within fifteen minutes, and hand it in.', '十五分で渡せる小さな成果を選び、先に渡す。', 'work'],
  ['w2', 'one-line-plan', 'clarify', 2, '把今天要做的事写成一行，只留一行。', 'Write today’s work as a single line, and keep only that.', '今日やることを一行に書く。残すのはその一行だけ。', 'work'],
  ['w3', 'first-three-minutes', 'advance', 3, '先做最不想做的那件事的前三分钟。', 'Do the first three minutes of what you least want to do.', 'いちばん気の進まないことを、最初の三分だけやる。', 'work study'],
  ['w4', 'next-step', 'clarify advance', 2, '给一件卡住的事写下"下一步是什么"。', 'Take something that is stuck and write down its next step.', '止まっていることに「次の一歩」を書く。', 'work'],
  ['w5', 'not-yours', 'clarify', 3, '今天推掉一件本不该你做的事。', 'Turn down one thing that was never yours to do.', '本来あなたの仕事ではないことを、一つ断る。', 'work'],
  ['w6', 'deciding-tomorrow', 'clarify rest', 2, '把一个决定推到明天，并写下推迟的理由。', 'Leave one decision for tomorrow, and write down why.', '決めごとを一つ明日にまわし、その理由を書いておく。', 'work'],
  ['w7', 'second-opinion', 'connect clarify', 3, '找一个人，问一句"你怎么看"。', 'Find someone and ask, “How do you see it?”', '誰かに「どう思う？」ときいてみる。', 'work chat'],
  ['c1', 'saying-it-first', 'clarify connect', 3, '把想说的提炼成一句话，念一遍再发出去。', 'Boil it down to one sentence, and read it aloud before you send it.', '言いたいことを一文にし、声に出して読んでから送る。', 'chat'],
  ['c2', 'honest-question', 'connect', 2, '提前准备一个真诚的问题。', 'Prepare one question you really want answered.', '本当に知りたいことを一つ、前もって用意する。', 'chat'],
  ['c3', 'repeating-back', 'connect clarify', 2, '开口前，先复述一遍对方上次说的话。', 'Before you speak, repeat what the other said last time.', '話す前に、相手が前に言ったことを言い直してみる。', 'chat'],
  ['c4', 'being-unsure', 'connect clarify', 1, '今天说一次"我不确定"。', 'Say “I’m not sure” once today.', '今日、一度「よくわからない」と言う。', 'chat'],
  ['c5', 'three-lines', 'clarify', 3, '把一条长消息删到三行。', 'Cut a long message down to three lines.', '長いメッセージを三行まで削る。', 'chat'],
  ['c6', 'exact-thanks', 'connect', 2, '对一个人说一句具体的谢谢。', 'Thank someone for one particular thing they did.', '誰かに、何がうれしかったかを言ってお礼をする。', 'chat daily'],
  ['s1', 'own-words', 'advance', 15, '读完五页，写下一句你自己的话。', 'Read five pages and write one sentence of your own.', '五ページ読んで、自分の言葉で一文書く。', 'study'],
  ['s2', 'drawing-links', 'clarify create', 5, '用一张纸画出今天学的东西之间的关系。', 'On one sheet, draw how the things you learned today hang together.', '今日学んだことのつながりを、紙一枚に描く。', 'study'],
  ['s3', 'one-window', 'advance', 25, '二十五分钟不切窗口，做完打一个勾。', 'Stay in one window for twenty-five minutes, then tick it off.', '二十五分、画面を切り替えない。終わったら印をつける。', 'study work'],
  ['s4', 'teaching', 'connect clarify', 5, '把一个概念讲给一个不懂的人听。', 'Explain one idea to someone who doesn’t know it.', '知らない人に、考え方を一つ説明する。', 'study chat'],
  ['s5', 'yesterday’s-knot', 'advance', 5, '从昨天没懂的地方接着读。', 'Go on reading from where you got lost yesterday.', '昨日わからなかった所から読み続ける。', 'study'],
  ['s6', 'best-question', 'discover clarify', 2, '记下今天最想问的一个问题，不急着回答。', 'Write down the question you most want to ask today. No hurry to answer it.', '今日いちばんききたいことを書く。答えは急がない。', 'study'],
  ['r1', 'three-colours', 'create', 3, '今天只用三种颜色。', 'Use only three colours today.', '今日は三色だけ使う。', 'create'],
  ['r2', 'metaphors', 'create', 5, '用一个比喻开头，写一段话。', 'Write a paragraph that begins with a comparison.', 'たとえから始めて、ひとかたまりの文を書く。', 'create'],
  ['r3', 'odd-pairs', 'create discover', 2, '把手边任意两样不相干的东西放在一起看。', 'Put two unrelated things side by side and look at them.', '手もとの関係ない二つを並べてながめる。', 'create'],
  ['r4', 'one-change', 'create advance', 5, '给一件旧作品改一处，只改一处。', 'Change one thing in an old piece of yours. Just one.', '昔の作品を一か所だけ直す。', 'create'],
  ['r5', 'overheard', 'discover create', 5, '收集三个今天听到的句子。', 'Collect three sentences you heard today.', '今日耳にした文を三つ集める。', 'create travel'],
  ['r6', 'setting-limits', 'create advance', 2, '先设一个限制：十行、十分钟，或者十个词。', 'Set a limit first: ten lines, ten minutes, or ten words.', '先に枠を決める。十行、十分、または十語。', 'create'],
  ['v1', 'seeing-again', 'clarify', 2, '写下今天最想再看一次的事物。', 'Write down what you would most like to see again from today.', '今日もう一度見たいものを書く。', 'review'],
  ['v2', 'colour-of-the-day', 'create clarify', 2, '给今天选一个传统色，说出理由。', 'Choose an old colour name for today, and say why.', '今日に伝統色を一つ選び、わけを言う。', 'review'],
  ['v3', 'three-done', 'clarify rest', 2, '列出今天三件已经完成的事，哪怕很小。', 'List three things you finished today, however small.', '今日終えたことを三つ挙げる。小さくていい。', 'review'],
  ['v4', 'not-tomorrow', 'clarify rest', 1, '想一件今天可以不做的事，明天就不做。', 'Think of something you needn’t have done today, and don’t do it tomorrow.', '今日やらなくてもよかったことを一つ、明日はやらない。', 'review'],
  ['v5', 'headline', 'create clarify', 2, '给今天写一句标题。', 'Write a headline for today.', '今日に見出しを一行つける。', 'review create'],
  ['v6', 'first-thing', 'clarify advance', 2, '把明天的第一件事想清楚，只想第一件。', 'Get tomorrow’s first thing clear. Only the first.', '明日いちばんにすることをはっきりさせる。最初の一つだけ。', 'review'],
  ['x1', 'three-minutes-seated', 'rest', 3, '找一个能坐下的地方，坐满三分钟不看手机。', 'Find somewhere to sit, and stay three minutes without your phone.', '座れる所を見つけ、スマホを見ずに三分座る。', 'daily travel family work study review', { slot: 'body' }],
  ['x2', 'ending-early', 'rest', 1, '今天提前十分钟结束一件事。', 'End one thing ten minutes early today.', '今日は一つ、十分早く終える。', 'daily work study'],
  ['x3', 'sky-colour', 'rest discover', 1, '抬头看一次天，说出此刻天空的颜色。', 'Look up once and name the colour of the sky.', '一度空を見上げ、今の色を言ってみる。', 'daily travel family review', { slot: 'mind' }],
];
