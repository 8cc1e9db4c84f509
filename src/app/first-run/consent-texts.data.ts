/** These words are prescribed, in Chinese whatever language the app speaks. */
export const consentTexts = {
  title: '用户协议与隐私政策',
  confirmTitle: '确认放弃使用？',
  beforeTerms: '使用霁川前，请阅读并同意',
  terms: '《用户协议》',
  between: '和',
  privacy: '《隐私政策》',
  end: '。',
  decline: '不同意',
  exit: '不同意并退出',
  left: '现在可以关闭此页面了。',
  accept: '同意',
  close: '关闭',
  loadFailed: '未能读取文档，稍后重试。',
} as const;
