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

/** Where newer packs of content are asked for. */
declare const __CONTENT_HOST__: string;
declare const __SHARE_HOST__: string;

/** Which of the maker's services the app talks to. */
declare const __SERVICE_ZONE__: 'cn' | 'global';
