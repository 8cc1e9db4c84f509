import type { Messages } from '../message.ts';

/** Signing in and the account. */
export const account = {
  // The account
  accountTitle: { en: 'Account', zh: '账号' },
  accountSignedInLabel: { en: 'Signed in', zh: '已登录' },
  accountSignedInState: { en: 'Signed in', zh: '已登录' },
  accountMore: { en: 'More', zh: '更多' },
  accountName: { en: 'Name', zh: '名字' },
  accountNoName: { en: 'Not set', zh: '未设置' },
  accountEmail: { en: 'Email', zh: '邮箱' },
  accountSignInMethod: { en: 'Sign-in method', zh: '登录方式' },
  accountAddSignInMethod: { en: 'Add sign-in method', zh: '添加登录方式' },
  accountRecords: { en: 'Records', zh: '记录' },
  accountSignInInvalid: { en: 'Your sign-in is no longer valid', zh: '登录已失效' },
  signOut: { en: 'Sign out', zh: '退出登录' },
  accountSignOutTitle: { en: 'Sign out?', zh: '退出登录？' },
  accountSignOutNote: {
    en: 'After signing out, guest records on this device are displayed. Account records are available after signing in again.',
    zh: '退出后显示本机游客记录。账号记录在再次登录后可见。',
  },
  accountSignedOut: { en: 'Signed out', zh: '已退出登录' },
  accountDeleteAction: { en: 'Delete account', zh: '删除账号' },
  accountDeleteTitle: { en: 'Delete account?', zh: '删除账号？' },
  accountDeleteNote: {
    en: 'Records for this account on this device are also deleted, and you’re signed out everywhere. This can’t be undone.',
    zh: '这台设备上这个账号的记录会一并删除，所有设备都会退出登录。无法撤销。',
  },
  accountRevokeAccessNote: {
    args: { provider: 'text' },
    en: 'To revoke access, remove Tessavel in your {provider} account settings.',
    zh: '如需撤销授权，到 {provider} 账号设置里移除霁川。',
  },
  accountDeleteFailed: {
    args: { reason: 'text' },
    en: 'Couldn’t delete account: {reason}',
    zh: '未能删除账号：{reason}',
  },
  accountTryAgainLater: { en: 'Try again later', zh: '稍后重试' },
  accountDeletedNotice: { en: 'Account deleted', zh: '账号已删除' },

  // Signing in
  signInLabel: { en: 'Sign in', zh: '登录' },
  signInHideMyEmail: { en: 'Hide My Email', zh: '隐藏邮件地址' },
  signInNoConnection: { en: 'No connection', zh: '网络未连接' },
  signInHasExpired: { en: 'Your sign-in has expired', zh: '登录已过期' },
  signInAccountDeleted: { en: 'This account has been deleted', zh: '账号已删除' },
  signInTryAgainLater: { en: 'Try again later', zh: '稍后重试' },
  signInMethodOfOtherAccount: {
    en: 'This sign-in method belongs to a different account',
    zh: '这个登录方式属于其他账号',
  },
  signInAccountNotFound: { en: 'Account not found', zh: '未找到账号' },
  signInProviderVerificationFailed: {
    args: { provider: 'text' },
    en: '{provider} verification failed',
    zh: '{provider} 验证未通过',
  },
  signInThirdParty: { en: 'Third-party', zh: '第三方服务' },
  signInMethodUnsupportedOnDevice: {
    en: 'This device doesn’t support this sign-in method',
    zh: '这台设备不支持这种登录方式',
  },
  signInReverifyExistingMethod: {
    en: 'Verify your existing sign-in method again',
    zh: '重新验证已有的登录方式',
  },
  signInVerificationExpired: { en: 'Verification has expired', zh: '验证已过期' },
  signInProviderLinkedElsewhere: {
    args: { provider: 'text' },
    en: 'This {provider} account is already linked to another account',
    zh: '这个 {provider} 已绑定其他账号',
  },
  signInNoLongerValid: { en: 'Sign-in is no longer valid', zh: '登录已失效' },
  signInInterrupted: { en: 'Sign-in was interrupted', zh: '登录已中断' },
  signInMethodAlreadyAdded: {
    en: 'This sign-in method is already added',
    zh: '这个登录方式已添加',
  },
  signInMethodAdded: { en: 'Sign-in method added', zh: '已添加登录方式' },
  signInVerifyWith: {
    args: { method: 'text' },
    en: 'Verify with {method}',
    zh: '用 {method} 验证',
  },
  signInContinueWithEmail: { en: 'Continue with email', zh: '邮箱登录' },
  signInWithApple: { en: 'Sign in with Apple', zh: '通过 Apple 登录' },
  signInWithGoogle: { en: 'Sign in with Google', zh: '通过 Google 登录' },
  signInAppleIphoneIpadOnly: {
    en: 'Sign in with Apple is available only on iPhone and iPad',
    zh: 'Apple 登录只在 iPhone 和 iPad 上可用',
  },
  signInGoogleUnavailable: {
    en: 'Google sign-in is unavailable for now',
    zh: 'Google 登录暂不可用',
  },
  signInProviderUnavailable: {
    args: { provider: 'text' },
    en: '{provider} sign-in is unavailable for now',
    zh: '{provider} 登录暂不可用',
  },
  signInChooseAccount: { en: 'New or existing account', zh: '选择账号' },
  signInVerifyExistingAccount: { en: 'Verify existing account', zh: '验证已有账号' },
  signInAccountConflict: { en: 'Account conflict', zh: '账号冲突' },
  signInAddMethod: { en: 'Add a sign-in method', zh: '添加登录方式' },
  signInVerificationExpiredVerifyAgain: {
    en: 'Verification has expired. Verify again.',
    zh: '验证已过期，重新验证',
  },
  signInEmailLinkedToSeveral: {
    en: 'This email is linked to several accounts.',
    zh: '这个邮箱关联了多个账号。',
  },
  signInEmailHasAccount: { en: 'This email already has an account.', zh: '这个邮箱已有账号。' },
  signInCreateNewAccount: { en: 'Create new account', zh: '创建新账号' },
  signInAddToExistingAccount: { en: 'Add to existing account', zh: '添加到已有账号' },
  signInEmailInUseVerifyWith: {
    args: { methods: 'text' },
    en: 'This email already has an account. Verify with {methods}.',
    zh: '这个邮箱已有账号。用 {methods} 验证。',
  },
  signInProviderInUseVerifyWith: {
    args: { provider: 'text', methods: 'text' },
    en: 'This {provider} account is already in use. Verify with {methods}.',
    zh: '这个 {provider} 已有账号。用 {methods} 验证。',
  },
  signInExistingAccount: {
    args: { provider: 'text', email: 'text' },
    en: 'Existing account: {provider} {email}',
    zh: '已有账号：{provider} {email}',
  },
  signInAgainToContinue: {
    en: 'The sign-in method was added. Sign in again to continue.',
    zh: '登录方式已添加，重新登录后继续',
  },
  signInChooseOtherExistingMethod: { en: 'Choose another existing method', zh: '选择其他已有方式' },
  signInAdd: { en: 'Add', zh: '添加' },
  signInChooseAgain: { en: 'Choose again', zh: '重新选' },
  signInFinish: { en: 'Finish signing in', zh: '完成登录' },
  signInProviderLinkedElsewhereNote: {
    args: { provider: 'text' },
    en: 'This {provider} account is already linked to another account. Accounts with the same email are not merged automatically.',
    zh: '这个 {provider} 已绑在另一个账号上。相同邮箱的账号不会自动合并。',
  },
  signInContinueWithExistingAccount: { en: 'Continue with existing account', zh: '用已有账号继续' },
  signInMethodOfOtherAccountNote: {
    en: 'This sign-in method belongs to another account. The two accounts’ records won’t be merged.',
    zh: '这个登录方式属于另一个账号。两个账号的记录不会合并。',
  },
  signInStayInThisAccount: { en: 'Stay in this account', zh: '留在这个账号' },
  signInBackToSignIn: { en: 'Back to sign in', zh: '返回登录' },
  signInSwitchAccount: { en: 'Switch account', zh: '切换账号' },
  signInVerifyAgain: { en: 'Verify again', zh: '重新验证' },
  signInStartOver: { en: 'Start over', zh: '重新开始' },
  otherSignInMethods: { en: 'Other sign-in methods', zh: '其他登录方式' },

  // What one agrees to
  signInTermsAndPrivacy: { en: 'Terms of Use and Privacy Policy', zh: '用户协议与隐私政策' },
  signInTermsDocumentName: { en: 'Terms of Use', zh: '《用户协议》' },
  signInConsentRequired: {
    args: { terms: 'text', privacy: 'text' },
    en: 'To sign in, you need to agree to the {terms} and {privacy}.',
    zh: '登录前需要你同意{terms}和{privacy}。',
  },
  signInConsentReadAndAgree: {
    args: { terms: 'text', privacy: 'text' },
    en: 'I have read and agree to the {terms} and {privacy}',
    zh: '我已阅读并同意{terms}和{privacy}',
  },
  signInDecline: { en: 'Decline', zh: '不同意' },
  signInAgreeAndContinue: { en: 'Agree and continue', zh: '同意并继续' },
  termsOfUseLink: { en: 'Terms of Use', zh: '用户协议' },
  privacyPolicy: { en: 'Privacy Policy', zh: '隐私政策' },

  // The code sent by email
  signInEmailAddress: { en: 'Email address', zh: '邮箱地址' },
  signInCodeSendFailed: {
    en: 'Couldn’t send the code. Try again later.',
    zh: '未能发送验证码，稍后重试',
  },
  signInCodeIncorrect: { en: 'That code is incorrect', zh: '验证码有误' },
  signInCodeExpired: { en: 'The code has expired', zh: '验证码已过期' },
  signInCodeSentTo: {
    args: { email: 'text' },
    en: 'Code sent to {email}',
    zh: '验证码已发到 {email}',
  },
  signInCodeHint: { en: '6-digit code', zh: '6 位验证码' },
  signInSendCode: { en: 'Send code', zh: '获取验证码' },
  signInResend: { en: 'Resend', zh: '重新发送', note: 'Button: sends the code again' },
  signInUseDifferentEmail: { en: 'Use a different email', zh: '更换邮箱' },
  signInEnterCode: { en: 'Enter code', zh: '输入验证码' },
  codeResent: { en: 'Code sent again', zh: '验证码已重新发送' },
  resendCountdown: {
    args: { seconds: 'int' },
    en: 'Resend ({seconds}s)',
    zh: '重新发送（{seconds} 秒）',
  },
  tooManyAttempts: { en: 'Too many attempts. Try again later.', zh: '尝试次数过多，稍后重试' },
  signInEmailInvalid: { en: 'That email address isn’t valid', zh: '邮箱地址有误' },
  signInTooManyAttempts: {
    en: 'Too many attempts. Request a new code.',
    zh: '尝试次数过多，重新获取验证码',
  },

  // Syncing
  syncingStatus: { en: 'Syncing', zh: '同步中' },
  syncKeepDeviceCopy: { en: 'Keep this device’s', zh: '保留本机' },
  syncPendingCount: {
    args: { pendingCount: 'int' },
    en: '{pendingCount, plural, one{1 item to sync} other{{pendingCount} items to sync}}',
    zh: '{pendingCount} 项待同步',
  },
  syncOffline: { en: 'Offline', zh: '离线' },
  syncConflictsToResolve: {
    args: { count: 'int' },
    en: '{count, plural, one{1 conflict to resolve} other{{count} conflicts to resolve}}',
    zh: '{count} 项冲突待处理',
  },
  syncIncomplete: { en: 'Sync incomplete', zh: '同步未完成' },
  syncSyncedAt: { args: { time: 'text' }, en: 'Synced · {time}', zh: '已同步 · {time}' },
  syncJustNow: { en: 'Just now', zh: '刚刚' },
  syncMinutesAgo: {
    args: { minutes: 'int' },
    en: '{minutes, plural, one{1 min ago} other{{minutes} min ago}}',
    zh: '{minutes} 分钟前',
  },
  syncHoursAgo: {
    args: { hours: 'int' },
    en: '{hours, plural, one{1 hr ago} other{{hours} hr ago}}',
    zh: '{hours} 小时前',
  },
} as const satisfies Messages;
