/** A window in which somebody tells another service who they are. */
export interface ProviderWindow {
  /** Gives what the service led back with; nothing when the window was closed before. */
  visit(address: string): Promise<URLSearchParams | undefined>;
  close(): void;
}

/** Call it within the tap: later, browsers take it for an unwanted window. Nothing if they do. */
export type OpenProviderWindow = () => ProviderWindow | undefined;

/** The page to which services lead back hands its address on by this channel, and closes. */
const channelName = 'tessavel-sign-in';
const returnPath = '/sign-in-return.html';
const closedCheckMs = 500;

export const providerReturnAddress = (): string => new URL(returnPath, location.href).href;

export const openProviderWindow: OpenProviderWindow = () => {
  const opened = window.open('', '_blank', 'popup,width=480,height=680');
  if (!opened) return undefined;
  return {
    visit(address) {
      const channel = new BroadcastChannel(channelName);
      opened.location.href = address;
      let timer: ReturnType<typeof setInterval>;
      return new Promise<URLSearchParams | undefined>((resolve) => {
        channel.onmessage = ({ data }: MessageEvent<string>) => resolve(new URLSearchParams(data));
        // Some services hide their window from us, which then counts as closed. It really is once
        // the user has come back; what it had to say arrives before the second look.
        let wasClosed = false;
        timer = setInterval(() => {
          const isClosed = opened.closed && document.hasFocus();
          if (isClosed && wasClosed) resolve(undefined);
          wasClosed = isClosed;
        }, closedCheckMs);
      }).finally(() => {
        clearInterval(timer);
        channel.close();
      });
    },
    close: () => opened.close(),
  };
};
