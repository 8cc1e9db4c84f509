/**
 * Describes a failed step of signing in by a code, which is also the error's message, and by what
 * the answer told of status and times, if there was one.
 */
interface AuthFlowAnswer {
  readonly status?: number | undefined;
  readonly retryAt?: number | undefined;
  readonly serverTime?: number | undefined;
}

/** A step of signing in didn't work; both times are of the server's clock. */
export class AuthFlowException extends Error {
  override readonly name = 'AuthFlowException';
  readonly code: string;
  readonly status: number | undefined;
  readonly retryAt: number | undefined;
  readonly serverTime: number | undefined;

  constructor(code: string, { status, retryAt, serverTime }: AuthFlowAnswer = {}) {
    super(code);
    this.code = code;
    this.status = status;
    this.retryAt = retryAt;
    this.serverTime = serverTime;
  }

  override toString(): string {
    // The defaults turn undefined into null, so an error made from the code "x" alone reads
    // "AuthFlowException(x, retryAt: null, serverTime: null)".
    const { code, retryAt = null, serverTime = null } = this;
    return `AuthFlowException(${code}, retryAt: ${retryAt}, serverTime: ${serverTime})`;
  }
}
