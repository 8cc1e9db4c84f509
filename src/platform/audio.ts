interface AudioSession {
  type: 'auto' | 'ambient';
}

/** Lets the app's sounds mix with someone's music and obey the phone's silent switch. */
function playAmbient(): void {
  const { audioSession } = navigator as Navigator & { audioSession?: AudioSession };
  if (audioSession) audioSession.type = 'ambient';
}

/** Fails where the browser can't mix samples. */
export function openAudioContext(): AudioContext {
  playAmbient();
  return new AudioContext({ latencyHint: 'interactive' });
}

/**
 * A browser starts its sound system when first asked about it, and a context waits for that with the
 * whole page. This question asks for no permission and holds nothing up.
 */
export async function wakeSoundSystem(): Promise<void> {
  await navigator.mediaDevices?.enumerateDevices().catch(() => {});
}

/** Works before the page has been touched, when no context may run yet. */
export function decodeAudio(file: ArrayBuffer): Promise<AudioBuffer> {
  return new OfflineAudioContext(1, 1, 48_000).decodeAudioData(file);
}

/** A player for one file, for browsers without anything better. */
export function openAudioPlayer(url: string): HTMLAudioElement {
  playAmbient();
  const player = new Audio(url);
  player.preload = 'auto';
  player.preservesPitch = false;
  return player;
}
