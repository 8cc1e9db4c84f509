/** The system that runs the browser. */
export interface DeviceSystem {
  readonly name: 'android' | 'ios';
  /** Nothing where the browser doesn't tell, or tells everybody the same. */
  readonly version: string | undefined;
}

interface SystemHints {
  readonly platform: string;
  getHighEntropyValues(
    names: readonly ['platformVersion'],
  ): Promise<{ readonly platformVersion?: string }>;
}

declare global {
  interface Navigator {
    /** Only some browsers have it, and in their user agent every Android is version 10. */
    readonly userAgentData?: SystemHints;
  }
}

/** An iPhone or an iPad. These tablets call themselves computers, which have no touch. */
export const isAppleTouch = (): boolean =>
  'standalone' in navigator && navigator.maxTouchPoints > 1;

/** What the browser calls itself and its system. */
export const browserName = (): string => navigator.userAgent;

const numberIn = (text = ''): string | undefined =>
  /\d+([._]\d+)*/.exec(text)?.[0].replaceAll('_', '.');

export async function readDeviceSystem(): Promise<DeviceSystem> {
  const { userAgent, userAgentData, maxTouchPoints } = navigator;
  const [, appleVersion] = /(?:iPhone|CPU) OS (\d+_[\d_]+)/.exec(userAgent) ?? [];
  // A tablet of Apple's says that it is a computer.
  const isTablet = userAgent.includes('Macintosh') && maxTouchPoints > 1;
  if (appleVersion || isTablet) return { name: 'ios', version: numberIn(appleVersion) };
  if (userAgentData?.platform !== 'Android')
    return { name: 'android', version: numberIn(/Android [\d.]+/.exec(userAgent)?.[0]) };
  const { platformVersion } = await userAgentData.getHighEntropyValues(['platformVersion']);
  return { name: 'android', version: numberIn(platformVersion) };
}
