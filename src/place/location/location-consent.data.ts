/** These words are prescribed, in Chinese whatever language the app speaks. */
export const locationConsent = {
  title: '使用位置信息',
  body: '用于计算所在地的日出日落、节气时刻与方位。仅在使用相关功能时读取。',
  later: '暂不',
  proceed: '继续',
} as const;
