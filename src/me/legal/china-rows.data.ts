/** These words are prescribed, in Chinese whatever language the app speaks. */
export const chinaTexts = {
  /** By their place on the China zone's web site. */
  lists: {
    'personal-info': '个人信息收集清单',
    sdk: '第三方 SDK 清单',
    permissions: '权限说明',
  },
  withdraw: '撤回同意',
  withdrawNote: '撤回后将退出应用，再次使用需重新同意。',
  cancel: '取消',
  confirmWithdraw: '撤回并退出',
  operator: '运营主体',
  filing: 'App 备案号',
} as const;

/** Where anybody can look up under which number an app is registered. */
export const filingLookup = 'https://beian.miit.gov.cn/';
