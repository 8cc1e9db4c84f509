/** All that the app may tell of its use. What isn't here never leaves the device. */

/** The words of a text, as a type: a misspelt one doesn't compile. */
type Word<Text extends string, Before = never> = Text extends `${infer First} ${infer Rest}`
  ? Word<Rest, Before | First>
  : Before | Text;

/**
 * Gives the words as an array whose type knows each of them: names('on off') is ['on', 'off'] with
 * the type 'on' | 'off'. The const parameter keeps the text literal, and the casts are needed
 * because split returns plain strings. Words are parted by exactly one space; two in a row would
 * let in an empty word.
 */
const names = <const Text extends string>(text: Text) =>
  text.split(' ') as readonly string[] as readonly Word<Text>[];

/**
 * Counts from 1 up to and including last: numbered('liji/m', 12, 2) runs from liji/m01 to
 * liji/m12, and numbered('', 64) from 1 to 64. Padding only fills up, so a number longer than
 * digits stays whole. The result is typed as plain strings, so a misspelt id compiles and has to
 * be caught while the app runs.
 */
const numbered = (prefix: string, last: number, digits = 1): readonly string[] =>
  Array.from({ length: last }, (_, at) => `${prefix}${String(at + 1).padStart(digits, '0')}`);

/** In the order in which they are sent. */
export const textFields = {
  step: names(
    'entry verify_new reauthenticate choose link_required choose_existing confirm login_ready conflict provider_occupied complete request_email verify_email oauth method_select cancel tap result queued blocked dispatched accepted stream_lost expired',
  ),
  outcome: names(
    'success failed cancelled skipped shown intro_dismissed sheet_dismissed ready unavailable fail refused ok partial timeout recovered',
  ),
  method: names('apple google email unknown wechat fade flip'),
  entry: names(
    'home ask profile profile_link feature classics day wallpaper other ask_send ask_suggestion',
  ),
  cast_method: names('time text dial daily coins observed numbers other'),
  kind: names(
    'sign hexagram birth day other create_entry update_entry create_conversation append_attachment append_note complete_action import',
  ),
  channel: names(
    'instagram wechat xiaohongshu weibo line x facebook whatsapp telegram douyin tiktok airdrop messages mail copy save_image other',
  ),
  op: names('changes carry media push turns jobs'),
  error_domain: names('api auth net app'),
  page: names('cast read_ask record'),
  action: names(
    'shown next skipped entered focus send replay completed interrupted open abandon fallback blocked fail',
  ),
  source: names('home shelf hall me deeplink'),
  face: names('front back paper'),
  anchor: names('read ask'),
  reached: names('time_place you today ask'),
  via: names('typed suggestion retry resume city device'),
  turn: names('first follow'),
  blocked_by: names(
    'pass_running entry_pending conversation_pending upload backoff offline other login consent quota feature scope_changed unavailable',
  ),
  net: names('wifi cellular none other'),
  trigger: names('poll send resume write manual'),
  what: names('command question pass actions atlas classics knowledge'),
  age: names('1m 10m 1h 1d'),
  phase: names('cold_start'),
  ms_bucket: names('lt500 500_999 1000_1999 2000_4999 5000_9999 10000_19999 ge20000'),
  screen: names(
    'home sign_tab hall me sign_paper day atlas atlas_hexagram atlas_term atlas_natal kb classics_shelf classics_reader natal natal_edit wallpaper_gallery wallpaper_preview inbox challenge seal_calendar notes photo_wall settings settings_page me_page me_asks legal other location_consent auth auth_consent consent_withdraw notify_invite sign_actions photo_viewer photo_delete solar_place share_panel whats_new classic_paragraph_menu classic_drawer classic_contents inbox_message confirm_action notify_hour watch feedback standby_target standby_duration timezone_picker_sheet seal_name window_diagnostics onboarding natal_city account_logout timezone_picker backup_export backup_import backup_seed_conflict backup_natal_conflict account_delete birth_time_place ask_delete ask_intro ask_support ask_feedback input_picker input_text shichen_picker place_picker sign_overlay natal_sheet atlas_hexagrams_volume atlas_terms_volume atlas_natal_volume hall_hexagrams_volume hall_terms_volume hall_natal_volume kb_home kb_chapter kb_topic kb_entry settings_skin settings_language settings_sound settings_notify settings_standby settings_font settings_calendar settings_backup settings_about settings_account release_history onboarding_cast onboarding_read_ask onboarding_record home_detail home_method',
  ),
  away: names('0 30m 2h 8h 1d 7d'),
  target: names('dial study term hexagram challenge birth sign classic inbox day none other'),
  ref: names(
    'xiaohongshu x instagram threads tiktok youtube facebook site brolvanti share store email other',
  ),
  utm_source: names(
    'xiaohongshu x instagram threads tiktok youtube facebook site brolvanti share store email other none google',
  ),
  utm_medium: names('social organic cpc email referral share qr app none other'),
  utm_campaign: names('winter_2026 winter_solstice_2026 lichun_2027 autumn_2026 share none other'),
  reason: names(
    'heading_unavailable location_denied polar_disabled no_accelerometer already_cast compute_error out_of_range other',
  ),
} as const;

/**
 * The range of one number field. The tables below name it with satisfies, which checks each entry
 * against this shape but keeps the table's own keys as literal types.
 */
interface NumberRule {
  readonly least: number;
  readonly most: number;
  /** Beyond the most it isn't cut down but left out. */
  readonly isStrict?: boolean;
}

/**
 * Thirty days in seconds: 30 × 86,400 = 2,592,000. It is the upper bound of oldest_s and down_s.
 */
const month = 2_592_000;

/**
 * The ranges of number fields in open events. A new one needs its entry here or in
 * lateNumberFields, and the compiler won't ask for it: OpenField gives the type number to any name
 * that it doesn't find among the texts, strings and flags.
 */
export const numberFields = {
  progress: { least: 0, most: 6, isStrict: true },
  attempt: { least: 1, most: 99 },
  streak: { least: 1, most: 100_000 },
  fails: { least: 1, most: 100_000 },
  pending: { least: 0, most: 2000 },
  oldest_s: { least: 0, most: month },
  pushed: { least: 0, most: 2000 },
  pulled: { least: 0, most: 100_000 },
  attempts: { least: 0, most: 100_000 },
  down_s: { least: 0, most: month },
  dwell_s: { least: 0, most: 600 },
} as const satisfies Readonly<Record<string, NumberRule>>;

/** These come after an error's code and the flow's ids. */
export const lateNumberFields = {
  http_status: { least: 100, most: 599, isStrict: true },
  ms: { least: 0, most: 60_000 },
  index: { least: 1, most: 3, isStrict: true },
} as const satisfies Readonly<Record<string, NumberRule>>;

/** The longest times that an event may tell, where it isn't a minute. */
export const longestMs: Readonly<Record<string, number>> = {
  birth_entry: 3_600_000,
  ask_step: 86_400_000,
  sync_pass: 600_000,
  sync_fail: 600_000,
};

/**
 * The fields that are true or false. OpenField spells out the same three names, so a new flag has
 * to be added in both places, or its type becomes number.
 */
export const flagFields = names('day_complete first cold');

/** What each event is told with; a value that isn't allowed is left out, and the event goes on. */
export const openEvents = {
  onboarding_step: names('page action dwell_s'),
  login_step: names('step method outcome flow_id error_domain error_code http_status ms'),
  ask_queued: names('flow_id'),
  ask_result: names('outcome flow_id'),
  draw_sign: names('entry cast_method first flow_id'),
  sign_hexagram: names('action first method ms'),
  three_things_stamp: names('index day_complete'),
  share: names('kind channel'),
  birth_set: names('first'),
  location_step: names('step outcome entry via ms'),
  birth_entry: names('source step outcome ms'),
  sync_fail: names('op kind error_domain error_code http_status streak pending oldest_s ms net'),
  ask_step: names(
    'step flow_id parent_flow_id outcome blocked_by via attempt ms error_domain error_code http_status',
  ),
  sync_pass: names('outcome streak trigger op ms pushed pulled pending oldest_s net'),
  sync_stall: names('what age kind attempts pending error_domain error_code'),
  sync_recovered: names('fails down_s op'),
  app_open: names('first'),
  sign_view: names('source face anchor reached'),
  login_wall: names('entry outcome'),
  ask_input: names('action via turn flow_id'),
  screen_open: names('screen'),
  app_session: names('cold away'),
  push_open: names('target'),
  link_open: names('target ref utm_source utm_medium utm_campaign'),
  install_attribution: names('utm_source utm_medium utm_campaign outcome'),
  cast_step: names('cast_method action reason progress flow_id'),
  app_perf: names('phase ms_bucket'),
  content_load_fail: names('what error_domain error_code'),
} as const;

/**
 * The actions that touchpoints share. They have to match the values of toldActions in the
 * touchpoint counts, which turns shown, tapped and dismissed into these three.
 */
const seen = names('view open dismiss');
/**
 * One list for all the switches among the settings, so each of them is told with the same two
 * words.
 */
const onOff = names('on off');

/** What may be told of each part of the app. */
export const featureActions = {
  classic_skin: names('change'),
  classic_layout: names('horizontal vertical'),
  paragraph_menu: names('open copy'),
  kb_try_method: names('open'),
  day_hour_scrub: names('drag'),
  wallpaper_preview: names('view'),
  ask_view_sign: names('open'),
  notes: names('view open_sign'),
  photo_wall: names('view open_sign'),
  seal_calendar: names('view select_day open_day'),
  term_challenge: names('view cast_today'),
  review_prompt: names('shown'),
  touchpoint_mustUpdate: seen,
  touchpoint_whatsNew: seen,
  touchpoint_notifyInvite: seen,
  touchpoint_reviewAsk: seen,
  touchpoint_updateNudge: seen,
  touchpoint_inbox: seen,
  touchpoint_notification: seen,
  touchpoint_writeReview: seen,
  touchpoint_feedback: seen,
  day_sky: names('view'),
  day_almanac: names('view'),
} as const;

/**
 * Each setting with the values that may be told of it. The table is used twice: as the settings of
 * UsageVocabulary, where a key stays tied to its own values, and in setting_change, where keys and
 * values become two separate lists. The material list also serves as a user property, so a word
 * added to it is allowed there as well.
 */
export const settingValues = {
  material: names('ink paper jade cinnabar azure'),
  sound: onOff,
  haptic: onOff,
  coin_shake: onOff,
  analytics: onOff,
  crash_reports: onOff,
  ambient_light: onOff,
  true_solar_time: onOff,
  notify_daily: onOff,
  notify_term: onOff,
  notify_event: onOff,
  notify_release: onOff,
  notify_night_quiet: onOff,
  sound_profile: names('recommended'),
  sound_dial: names('boxwood pine brass off'),
  sound_cast: names('bowl qing off'),
  sound_flip: names('xuan bamboo book off'),
  sound_card: names('book board card off'),
  sound_coin: names('cupronickel bronze brass off'),
  sound_seal: names('stone slate wood off'),
  language: names('system zh-Hans zh-Hant ja en it nl ru tr id th hi ar ko fr es pt-BR vi de'),
  notify_time: names('6 8 10 12 18 20 custom'),
  day_boundary: names('civil_00 zi_23'),
  body_font: names('inter jakarta lora'),
} as const;

/** What can be read, by its kind. Of a birth's pages no id is told. */
export const contentIds: Readonly<Record<string, readonly string[]>> = {
  hexagram: numbered('', 64),
  term: ['0', ...numbered('', 23)],
  classic: [
    ...names('changwu/jita changwu/qiju changwu/weizhi changwu/xiangming dadai/mingtang'),
    ...numbered('hanshu/lvli-', 9),
    'huainan/tianwen',
    ...numbered('huozhulin/huozhulin-', 18),
    ...names('kaogong/huikui kaogong/lunren kaogong/yuren kaogong/zhongshi kaogong/zhouren'),
    'kaogong/zongxu',
    ...numbered('liji/m', 12, 2),
    ...names('lunheng/wushi lunheng/yandu'),
    ...numbered('meihua/meihua-', 24),
    'mengxi/yuelv',
    ...names('sanming/ganzhi sanming/lunwuxing sanming/nayin sanming/wuxing'),
    ...numbered('sanming/xiang-', 3),
    ...numbered('sanming/xingzhi-', 4),
    ...names('sanming/zaohua sanming/zonglun'),
    ...numbered('simin/m', 12, 2),
    'simin/xu',
    ...numbered('xiaxiaozheng/m', 12, 2),
    ...names('xiejibianfang/benyuan xiejibianfang/huangdao xiejibianfang/jianchu'),
    ...names('xiejibianfang/xu yanjing/ba'),
    ...numbered('yanjing/m', 12, 2),
    ...names('yizhoushu/shixun yueling72/jijie'),
    ...numbered('zhouyi/hex-', 64),
    ...names('zhouyi/shuogua zhouyi/xici-a zhouyi/xici-b zhouyi/xugua zhouyi/zagua'),
  ],
  kb: names(
    'ch.dao ch.faq ch.glossary ch.methods dao.craft dao.mirror dao.resonance faq.1 faq.2 faq.3 faq.4 faq.different-signs faq.natal faq.no-bazi faq.question-destination faq.scope faq.switch-phone g.life g.natal g.space g.symbol g.time home method.coins method.daily method.dial method.numbers method.observed method.text method.time term.calendar-policy term.change term.derived term.ecliptic term.focus term.four-pillars term.fuxi-diagram term.ganzhi term.hexagrams term.huangdao term.jianchu term.mountains24 term.nayin term.nine-stars term.pentads term.preconditions term.scenes term.seal term.shichen term.sign term.skins term.terms24 term.tianxin term.trigrams term.true-north term.xiu28 term.yao term.zassetsu term.zodiac-lichun',
  ),
};

/**
 * Shared by content_open and content_progress. Its kinds are the keys of contentIds and natal,
 * which has no ids there; such a page is told by its kind alone, as id is one of the optional
 * fields.
 */
const content = { kind: names('hexagram term natal classic kb') } as const;
/**
 * The same three fields for creating, editing and deleting a record. The buckets follow each other
 * without a gap: 50 belongs to 1_50 and 51 to 51_200. The field photos is a range instead of a
 * list, so its type is number and its limits don't show in the type.
 */
const record = {
  kind: names('note photo'),
  text_bucket: names('0 1_50 51_200 201_1000 1001_plus'),
  photos: { least: 0, most: 9 },
} as const;
/**
 * Joins all the lists of a table into one and drops repeats, keeping the first of each: {a:
 * ['view', 'open'], b: ['open']} gives ['view', 'open']. The type is the union of all the words.
 * For contentIds it is just string, since that table is declared with string lists.
 */
const allOf = <Table extends Readonly<Record<string, readonly string[]>>>(table: Table) =>
  [...new Set(Object.values(table).flat())] as readonly Table[keyof Table][number][];

/**
 * Each letter makes eleven presets in wallpaper_save: A gives A and then A01 to A10. With ten
 * letters that is 110 in all.
 */
const wallpaperStyles = names('A B D F G H I J L N');

/** Events whose fields all have to be right, or nothing is told. */
export const strictEvents = {
  content_open: { ...content, id: allOf(contentIds) },
  content_progress: { ...content, id: allOf(contentIds), pct_bucket: names('0 25 50 75 100') },
  feature_use: {
    feature: Object.keys(featureActions) as readonly (keyof typeof featureActions)[],
    action: allOf(featureActions),
  },
  record_create: record,
  record_edit: record,
  record_delete: record,
  challenge_step: { step: names('join checkin complete abandon') },
  wallpaper_save: {
    preset: wallpaperStyles.flatMap((style) => [style, ...numbered(style, 10, 2)]),
    outcome: names('ok fail cancel'),
    ms: { least: 0, most: 60_000 },
  },
  setting_change: {
    key: Object.keys(settingValues) as readonly (keyof typeof settingValues)[],
    value: allOf(settingValues),
  },
  account_action: { action: names('logout delete_start delete_done') },
  update_prompt: { kind: names('must nudge'), action: names('view update dismiss') },
  feedback_submit: {
    outcome: names('ok fail queued rate_limited rejected'),
    has_image: { least: 0, most: 1 },
  },
  search: { results_bucket: names('0 1_5 6_20 21_plus') },
} as const;

/** These alone may be missing. */
export const optionalFields: readonly string[] = ['id', 'ms'];

/**
 * The types from here on are derived from the tables above, so a word added to a table is accepted
 * by the compiler without a change here.
 */
type TextFields = typeof textFields;
type StrictEvents = typeof strictEvents;

/**
 * What a strict field may hold, read from its rule. A list gives the union of its words, so
 * outcome in wallpaper_save is 'ok' | 'fail' | 'cancel'. Any other rule is a range and gives
 * number, which means that a value beyond the range still compiles.
 */
type ValueOf<Rule> = Rule extends readonly (infer Value)[] ? Value : number;

/**
 * Chooses a field's type by its name, and the first match wins: kind becomes the union of its
 * words, flow_id a string, first a boolean, and ms, found nowhere else, a number. An error code is
 * a free string here because the logger replaces unknown ones with other while the app runs.
 */
type OpenField<Name> = Name extends keyof TextFields
  ? TextFields[Name][number]
  : Name extends 'error_code' | 'flow_id' | 'parent_flow_id'
    ? string
    : Name extends 'day_complete' | 'first' | 'cold'
      ? boolean
      : number;

/**
 * For each open event an object with just the fields listed for it, so share takes kind and
 * channel and nothing else. All are optional and may be undefined, which lets a caller pass a
 * value that it doesn't have. A text field accepts its whole list, whichever event it is in.
 */
type OpenFields = {
  readonly [Event in keyof typeof openEvents]: {
    readonly [Name in (typeof openEvents)[Event][number]]?: OpenField<Name> | undefined;
  };
};

/**
 * Joins two halves for each strict event: the fields that must be given and those that may be left
 * out. For wallpaper_save the first half holds preset and outcome, the second ms.
 */
type StrictFields = {
  readonly [Event in keyof StrictEvents]: {
    /**
     * The two names excluded here are those of optionalFields, written out again because that list
     * is typed as plain strings. A third optional field has to be added there, here and in the
     * half below.
     */
    readonly [Name in Exclude<keyof StrictEvents[Event], 'id' | 'ms'>]: ValueOf<
      StrictEvents[Event][Name]
    >;
  } & {
    /**
     * Empty for events with neither name, such as search, whose type then comes from the first
     * half alone.
     */
    readonly [Name in Extract<keyof StrictEvents[Event], 'id' | 'ms'>]?: ValueOf<
      StrictEvents[Event][Name]
    >;
  };
};

/**
 * Merges these members into an interface of the base module, so the base can type events, settings
 * and features without importing this vocabulary. It exists for the compiler only and leaves
 * nothing behind when the app runs.
 */
declare module '#base/usage-log.ts' {
  interface UsageVocabulary {
    /**
     * Open and strict events share one set of names, so a name may stand in only one of the two
     * tables. In both, its fields would have to fit both types at once, while the logger treats
     * every event as either strict or open.
     */
    readonly events: OpenFields & StrictFields;
    readonly settings: typeof settingValues;
    /**
     * Keeps each feature tied to its own actions, which the feature_use event doesn't: its two
     * lists are typed apart from each other.
     */
    readonly features: typeof featureActions;
  }
}

/** What is known of who uses the app, in the coarsest words. */
export const userProperties = {
  app_locale: names('zh-Hans zh-Hant ja en tr hi ar'),
  material: settingValues.material,
  is_signed_in: names('true false'),
} as const;
/**
 * Follows the keys above, so a new property can be passed to setUserProperty as soon as it has a
 * list. The logger looks that list up while the app runs and ignores a value that isn't in it,
 * such as app_locale with the value fr.
 */
export type UserProperty = keyof typeof userProperties;
