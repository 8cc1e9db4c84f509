/** True in development builds, which carry the catalogue of controls and stand-ins. */
declare const __CATALOGUE__: boolean;

/** Where the app's backend is. */
declare const __API_HOST__: string;

/** Where other services ask people who they are. */
declare const __SIGN_IN_PAGES__: {
  readonly googleClientId: string;
  readonly googlePage: string;
  readonly googleTokens: string;
  readonly wechatPage: string;
};

/** Where newer packs of content are asked for; empty if nowhere. */
declare const __CONTENT_HOST__: string;
declare const __SHARE_HOST__: string;

/** What only the app's maker knows, and the settings of the build tell. */
declare const __MAKER__: {
  readonly name?: string;
  readonly contact?: string;
  /** By its code of two letters. */
  readonly country?: string;
  /** The web site with the legal documents, and the one for the China zone. */
  readonly site?: string;
  readonly chinaSite?: string;
  /** The number under which the app is registered in China. */
  readonly chinaFiling?: string;
  /** Who runs the models that answer questions, and where. */
  readonly answerProviders?: string;
  /** How long reports and messages to the maker are kept. */
  readonly keptMonths?: number;
};

/** The app's page in a store, where people write reviews; empty without one. */
declare const __STORE_PAGE__: string;

/** Where people find help in their country when someone may be in danger. */
declare const __HELPLINE_DIRECTORY__: string;

/** Which of the maker's services the app talks to. */
declare const __SERVICE_ZONE__: 'cn' | 'global';
