/*
 * Tests the engine through its three public functions: computing, writing and reading. Stored
 * requests with known results guard old signs against change, and the JSON tests fix the written
 * text and the lenient reading of old instants. The rest covers refused requests and the words
 * around a sign. Most tests go through cast, which fills a few fields into an ordinary request at
 * one fixed instant, so a test names only what it is about.
 */
import { describe, expect, test } from 'vitest';
import { type CastingRequest, castingRequest } from './casting-request.ts';
import type { ContentLibraries } from './content-libraries.ts';
import { exampleSigns } from './example-signs.ts';
import { SignEngine } from './sign-engine.ts';
import { seedId, storedSigns, utcDevice } from './stored-signs.fixture.ts';

/**
 * Months count from 0 here, so 1 is February.
 */
const instantMs = Date.UTC(1984, 1, 2, 0, 30);
const cast = (fields: Partial<CastingRequest>, libraries?: ContentLibraries) =>
  SignEngine.compute(castingRequest({ instantMs, ...fields }), libraries);

describe('stored signs', () => {
  // Requests are read from JSON first, so a change in reading shows up here as well as one in
  // computing.
  test.each(Object.entries(storedSigns))('%s', (_, { request, sign, id, omenKey, actions }) => {
    const result = SignEngine.compute(SignEngine.fromJson(request, utcDevice));
    expect({
      sign: result.content.transition,
      id: result.id,
      omenKey: result.omenKey,
      actions: result.content.actions.map((action) => action.id).join(' '),
    }).toEqual({ sign, id: `tessavel-rules-0.1.0:${id}`, omenKey, actions });
  });
});

describe('the request as JSON', () => {
  test('is written in one order and comes back as the same text', () => {
    const { request } = storedSigns['a question, with birth data']!;
    // One action id is added so that the field is written; actionTexts stays out, as an empty list
    // is left out.
    const written = JSON.stringify(
      SignEngine.toJson(SignEngine.fromJson({ ...request, actionIds: ['d1'] }, utcDevice)),
    );
    // Compared as text, not as an object, because the order of the keys matters. Of the absent
    // fields only facing and c appear, as null.
    expect(written).toBe(
      '{"instant":"1984-02-02T00:30:00.000Z","tzOffsetMinutes":0,"tzLabel":"UTC","scene":"daily",' +
        '"focus":[],"conditions":[],"place":"","origin":"","companion":"","companions":[],' +
        '"facing":null,"methodKind":"text","a":0,"b":0,"c":null,"upper":0,"lower":0,"moving":0,' +
        '"text":"","coins":[],"objectNumber":0,"directionTrigram":0,"anchorDate":"",' +
        '"homeTimezone":"","pillarDayPolicy":"civil_00","clockPolicy":"civil",' +
        '"solarRule":"solar-vsop87d-189/2","actionIds":["d1"],"rule":"now/1","layer":2,' +
        `"seedId":"${seedId}","natalToken":` +
        '"a95de4ed14725205923f4755a5a821721118f5229ca5ec0ca1eb184c1226dac3",' +
        '"natalPrecision":"ymdh","natalStar":7,"question":"去不去？","hashRule":"fnv1a-scalar/2",' +
        '"lunarRule":"lunar-hko/2"}',
    );
    // Reading the text back has to cope with those nulls and still give the same text.
    const again = SignEngine.toJson(SignEngine.fromJson(JSON.parse(written), utcDevice));
    expect(JSON.stringify(again)).toBe(written);
  });

  // The device's zone is unlike the offsets in the rows, so a row that wrongly used it would show
  // another instant.
  const inKolkata = { ...utcDevice, offsetMinutesAt: () => 330 };
  // The first row cuts the seventh decimal: .1234567 becomes .123456. The next two subtract the
  // eight hours written in the instant, and the fourth takes them from the field. In the last, 'x'
  // is no offset, so the device's 330 minutes apply: 10:36:07.5 less 5:30 is 05:06:07.5. Where the
  // field is unusable, 0 is recorded, whatever offset the instant was read with.
  test.each([
    [{ instant: '2025-03-04T05:06:07.1234567Z' }, '2025-03-04T05:06:07.123456Z', 0],
    [
      { instant: '2025-03-04T13:06:07+08:00', tzOffsetMinutes: 480 },
      '2025-03-04T05:06:07.000Z',
      480,
    ],
    [{ instant: '2025-03-04 13:06:07+0800', tzOffsetMinutes: null }, '2025-03-04T05:06:07.000Z', 0],
    [{ instant: '2025-03-04T13:06:07', tzOffsetMinutes: 480 }, '2025-03-04T05:06:07.000Z', 480],
    [{ instant: '2025-03-04T10:36:07.5', tzOffsetMinutes: 'x' }, '2025-03-04T05:06:07.500Z', 0],
  ])('reads the instant of %j', (json, instant, tzOffsetMinutes) => {
    const request = SignEngine.fromJson(json, inKolkata);
    expect(SignEngine.toJson(request)).toMatchObject({ instant, tzOffsetMinutes });
  });

  test('cuts coins to whole numbers and takes other values only in their own type', () => {
    const read = (json: object) =>
      SignEngine.fromJson({ instant: '2025-03-04T05:06:07Z', ...json }, utcDevice);
    // 9.9 is cut to 9, not rounded to 10.
    expect(read({ coins: [7.0, 8, 9.9, 6, 7, 8] }).coins).toEqual([7, 8, 9, 6, 7, 8]);
    // A null scene is treated as absent and gets the default.
    expect(read({ focus: ['rest', 4], scene: null })).toMatchObject({
      focus: ['rest', '4'],
      scene: 'daily',
    });
    expect(() => read({ layer: 0.5 })).toThrow('"layer" can\'t be 0.5');
    expect(() => read({ instant: undefined })).toThrow('"instant" is missing');
    // That year has no 29 February; the date is refused and not rolled over into March.
    expect(() => read({ instant: '2025-02-29T05:06:07Z' })).toThrow('2025-02-29');
  });
});

describe('a request that can not be computed', () => {
  // A complete seeded cast without personal data. The rows below spread it and spoil one thing, so
  // that the expected check is the first to fail.
  const now: Partial<CastingRequest> = {
    rule: 'now/1',
    layer: 0,
    seedId,
    pillarDayPolicy: 'civil_00',
    clockPolicy: 'civil',
    solarRule: 'solar-vsop87d-189/2',
  };
  // Lacks its anchor date and home time zone, so it fails as it stands. With a question added, the
  // ban on questions comes first.
  const daily = { ...now, methodKind: 'daily', rule: 'daily-seed/2' };

  // Each row holds the fields, the code and the message. A row with undefined for the code is one
  // where the error is not held to a code. Several rows rely on the order of the checks: now/1
  // with the method 'dial' must fail as an unfit rule before its snapshot is looked at.
  test.each<[Partial<CastingRequest>, number | undefined, string]>([
    [{ rule: 'now/9' }, 40004, '规则 now/9 不适用于方法 time'],
    [{ ...now, methodKind: 'dial' }, 40004, '规则 now/1 不适用于方法 dial'],
    [{ methodKind: 'text', hashRule: 'fnv1a-scalar/2' }, 40004, '规则 （缺省） 不适用于方法 text'],
    [{ hashRule: 'fnv1a-scalar/3' }, 40004, '未知字符串散列规则 fnv1a-scalar/3'],
    [{ lunarRule: 'lunar-hko/3' }, 40004, '未知农历表规则 lunar-hko/3'],
    [{ methodKind: 'now/1' }, 40005, '方法 now/1 须记录 rule 与 seedId'],
    [{ methodKind: 'daily-seed/2' }, 40005, '方法 daily-seed/2 须记录 rule 与 seedId'],
    [
      { ...now, solarRule: undefined },
      40005,
      '新规则快照须记录 pillarDayPolicy、clockPolicy、solarRule',
    ],
    [{ ...now, seedId: seedId.replace('-4', '-1') }, 40005, 'seedId 不是小写 UUID v4'],
    [{ ...now, natalStar: 3 }, 40005, 'natalToken、natalPrecision、natalStar 须同时出现'],
    [{ ...now, question: ' 去？' }, 40005, 'question 未规范化或全空白'],
    [{ ...now, question: '去？' }, 40005, 'layer 与字段推出的层不符'],
    [
      { ...now, methodKind: 'text', text: '去？' },
      40005,
      '写问新签的所问须在 question，text 须为空',
    ],
    [{ ...daily, question: '去？' }, 40005, '晨签不得带所问'],
    [daily, 40005, '晨签须记录 anchorDate 与 homeTimezone'],
    [{ clockPolicy: 'civil' }, undefined, 'clockPolicy 需与 pillarDayPolicy 一同记录'],
    [{ pillarDayPolicy: 'legacy_zi_coupled' }, undefined, '未知日界政策'],
    [
      { pillarDayPolicy: 'zi_23', clockPolicy: 'apparent_solar' },
      undefined,
      'apparent_solar 时钟政策必须提供 solarDeltaSeconds',
    ],
    [{ solarDeltaSeconds: 0 }, undefined, 'civil 时钟政策不能携带 solarDeltaSeconds'],
    [{ solarRule: 'solar-vsop87d-189/3' }, undefined, '未知太阳黄经规则'],
    [
      { methodKind: 'numbers', a: 1, b: 0 },
      undefined,
      '双人报数需要两个 1–999999 的整数，两个人各出一个',
    ],
    [{ methodKind: 'numbers', a: 1, b: 2, c: 1000 }, undefined, '报数三个数各须为 1–999 的整数'],
    [{ methodKind: 'coins', coins: [7, 7, 7] }, undefined, '铜钱起卦需要完整六爻数据'],
    [
      { methodKind: 'coins', coins: [7, 7, 5, 7, 7, 7] },
      undefined,
      '铜钱单爻数值必须为 6、7、8 或 9: 当前为 5',
    ],
  ])('%j', (fields, code, message) => {
    // Spreading an undefined code adds no property, so then only the message is compared.
    expect(() => cast(fields)).toThrow(expect.objectContaining({ message, ...(code && { code }) }));
  });
});

describe('the words around a sign', () => {
  test('fit the scene and what the day offers', () => {
    const family = { methodKind: 'coins', coins: [7, 7, 7, 7, 7, 7], scene: 'family' };
    const { content } = cast({ ...family, focus: ['connect'], conditions: ['child', 'outdoor'] });
    // Neither place nor companion is given: the scene's label and the general word for a companion
    // fill the title.
    expect(content.title).toBe('亲子 · 与 同行的人 同行');
    expect(content.actions.map((action) => action.score)).toEqual([7, 7, 7]);
    // The lists are turned round on purpose: the ids picked must lie among these four, without
    // fixing which three they are.
    expect(['f1', 'f2', 'f3', 'f7']).toEqual(
      expect.arrayContaining(content.actions.map((action) => action.id)),
    );
    // The counts needn't add up to the total: 9 and 1 stand beside a gapTotal of 9.
    expect(cast({ scene: 'travel' }).content).toMatchObject({
      gapTotal: 9,
      gaps: [
        { condition: 'outdoor', count: 9 },
        { condition: 'tools', count: 1 },
      ],
    });
  });

  test('a name is shown as it was typed', () => {
    // Both names contain text that a careless replacement would expand, a placeholder and the "$&"
    // pattern.
    const { content } = cast({ scene: 'family', place: '{child} $&', companion: '{place}' });
    expect(content.title).toBe('{child} $& · 与 {place} 同行');
  });

  test('take the actions and the question chosen at the cast from the libraries in use', () => {
    // Four ids but only two recorded texts, so c and d have none to fall back on.
    const picked = {
      actionRule: 'actions/2',
      actionIds: ['a', 'b', 'c', 'd'],
      actionTexts: ['old a', 'old b for {companion}'],
      eveningQuestionId: 'q',
      companion: 'Jo',
    };
    // The locale is zh-Hant, but a has only a zh-Hans text, which is taken instead. The text of d
    // is empty.
    const library = {
      locale: 'zh-Hant',
      cardsById: new Map([
        ['a', { text: { 'zh-Hans': 'new a' }, focus: ['rest', 'create'], needs: ['phone'] }],
        ['d', { text: { 'zh-Hant': '' }, focus: [], needs: [] }],
      ]),
    };
    const eveningLibrary = { questionsById: new Map([['q', { text: { 'zh-Hans': 'Why?' } }]]) };
    const { content } = cast(picked, { library, eveningLibrary });
    // With a recorded action rule no gaps are counted, so total and list are empty.
    expect(content).toMatchObject({ gapTotal: 0, gaps: [], evening: 'Why?' });
    // The library's text wins for a; b isn't in it and keeps its recorded text with the companion
    // filled in; c and d have no usable text and are dropped.
    expect(content.actions).toEqual([
      { id: 'a', text: 'new a', intents: 'rest,create', score: 0, requirements: ['phone'] },
      { id: 'b', text: 'old b for Jo', intents: '', score: 0, requirements: [] },
    ]);
    // Without a library the recorded id q leads to no text, and the question is the one a plain
    // cast gets.
    expect(cast(picked).content.evening).toBe(cast({}).content.evening);
  });
});

test('example signs are cast at the same local time everywhere', () => {
  // West of Greenwich, four hours behind; the times below must not shift by that.
  const newYork = { ...utcDevice, offsetMinutesAt: () => -240 };
  const times = exampleSigns(newYork).map(({ calendar: { civil } }) => [civil.hour, civil.minute]);
  expect(times).toEqual([
    [8, 30],
    [8, 0],
    [15, 0],
  ]);
  // The same local time is another instant in another zone, and the instant is part of the id.
  expect(exampleSigns(utcDevice)[0]!.id).not.toBe(exampleSigns(newYork)[0]!.id);
});
